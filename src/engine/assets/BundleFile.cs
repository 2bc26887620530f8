using System.IO.Compression;
using System.IO.Hashing;

namespace Lanternloft.Engine;

/// <summary>A bundle on disk: a zip file whose entries are stored, not compressed. Any thread may read it.</summary>
sealed class BundleFile : IDisposable
{
    public const string Folder = "aa";

    // A fixed date makes the same assets give the same bytes.
    static readonly DateTimeOffset _entryDate = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    readonly Lock _reading = new();
    readonly ZipArchive _zip;
    readonly long _length;

    public BundleFile(string path)
    {
        // The baker may replace the file while a game still reads the old one.
        var stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
        try
        {
            _length = stream.Length;
            _zip = new ZipArchive(stream);
            EntryNames = [.. _zip.Entries.Select(entry => entry.FullName)];
        }
        catch
        {
            stream.Dispose();
            throw;
        }
    }

    public string[] EntryNames { get; }

    public static string NameOf(ushort id) => $"{id:x4}.bundle";

    public static void Write(Stream file, IEnumerable<(string Name, StoredAsset Asset)> entries)
    {
        using var zip = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true);
        foreach (var (name, asset) in entries)
        {
            var entry = zip.CreateEntry(name, CompressionLevel.NoCompression);
            entry.LastWriteTime = _entryDate;
            using var content = entry.Open();
            asset.Write(content);
        }
    }

    public StoredAsset Read(string name)
    {
        lock (_reading)
        {
            var entry = _zip.GetEntry(name)!;
            if (entry.Length > _length) throw new InvalidDataException("It claims to be longer than the whole file.");

            var bytes = GC.AllocateUninitializedArray<byte>((int)entry.Length);
            using var content = entry.Open();
            content.ReadExactly(bytes);
            if (Crc32.HashToUInt32(bytes) != entry.Crc32) throw new InvalidDataException("Its checksum is wrong.");
            return StoredAsset.Read(bytes);
        }
    }

    public void Dispose()
    {
        lock (_reading) _zip.Dispose();
    }
}
