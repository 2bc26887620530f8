using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Lanternloft.Text;

/// <summary>An "LPK2" file: runs of bytes, each under the id of a textset.</summary>
/// <remarks>
/// In little-endian 32-bit words: the magic, the number of entries, their ids in ascending order, and where each ends.
/// Then the entries, each beginning at a multiple of 4.
/// </remarks>
public sealed class LangPackFile
{
    const string NoPack = "Not a langpack pack: no LPK2 header";
    const uint Magic = 0x324b504c;
    const int WordBytes = sizeof(uint);
    const int HeaderWords = 2;

    readonly byte[] _file;
    readonly int _count;

    public LangPackFile(byte[] file)
    {
        _file = file;
        if (file.Length < HeaderWords * WordBytes || U32(0) != Magic) throw new InvalidDataException(NoPack);

        // A pack that was cut short must fail here, while another language can still take its place.
        _count = (int)Math.Min(U32(1), file.Length / WordBytes);
        if (TablesEnd(_count) > file.Length || (_count > 0 && (uint)End(_count - 1) > file.Length))
            throw new InvalidDataException("The language pack is shorter than its table of entries says.");
    }

    /// <exception cref="InvalidDataException">The file cannot be read, or is no language pack.</exception>
    public static LangPackFile Open(string path)
    {
        try
        {
            return new(FS.PlatformReadBytes(path));
        }
        catch (IOException error)
        {
            throw new InvalidDataException(NoPack, error);
        }
    }

    public static byte[] Write(IEnumerable<(TextsetId Id, byte[] Bytes)> entries)
    {
        var sorted = entries.OrderBy(entry => entry.Id).ToList();
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(Magic);
        writer.Write(sorted.Count);
        foreach (var entry in sorted) writer.Write((uint)entry.Id);

        int end = TablesEnd(sorted.Count);
        foreach (var entry in sorted) writer.Write(end = Aligned(end) + entry.Bytes.Length);
        foreach (var entry in sorted)
        {
            file.Position = Aligned((int)file.Position);
            writer.Write(entry.Bytes);
        }
        return file.ToArray();
    }

    public bool TryGet(TextsetId id, out ReadOnlyMemory<byte> entry)
    {
        ReadOnlySpan<uint> ids = MemoryMarshal.Cast<byte, uint>(_file).Slice(HeaderWords, _count);
        int index = ids.BinarySearch((uint)id);
        entry = index < 0 ? default : _file.AsMemory(Start(index)..End(index));
        return index >= 0;
    }

    static int TablesEnd(int count) => (HeaderWords + 2 * count) * WordBytes;

    static int Aligned(int offset) => (offset + WordBytes - 1) / WordBytes * WordBytes;

    int Start(int index) => index == 0 ? TablesEnd(_count) : Aligned(End(index - 1));

    int End(int index) => (int)U32(HeaderWords + _count + index);

    uint U32(int word) => BinaryPrimitives.ReadUInt32LittleEndian(_file.AsSpan(word * WordBytes));
}
