using System.Runtime.InteropServices;

namespace Lanternloft.Engine;

/// <summary>Writes files so that, whatever happens to the process or the disk, the old or the new content is there in full.</summary>
public static partial class SafeFile
{
    public const string TemporarySuffix = ".tmp";

    static int _openWrites;

    /// <summary>Whether any thread is inside <see cref="Write"/>; quitting waits for them.</summary>
    internal static bool IsWriting => Volatile.Read(ref _openWrites) > 0;

    /// <summary>
    /// Replaces the file, which is on disk when the call returns, and makes the folders above it. Any thread may call, but only
    /// one at a time for the same path. File errors reach the caller as they are.
    /// </summary>
    /// <param name="ownerOnly">Whether other users of the machine are kept from reading it.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool ownerOnly = false)
    {
        Interlocked.Increment(ref _openWrites);
        try
        {
            string folder = Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!).FullName;
            Replace(path, content, ownerOnly);
            FlushFolder(folder);
        }
        finally
        {
            Interlocked.Decrement(ref _openWrites);
        }
    }

    /// <summary>Whether this is one of the ways in which reading or writing a file fails through no fault of the code.</summary>
    public static bool IsFileError(Exception error) => error is IOException or UnauthorizedAccessException;

    public static bool IsDiskFull(Exception error) =>
        error is IOException { HResult: 28 or unchecked((int)0x80070027) or unchecked((int)0x80070070) };

    static void Replace(string path, ReadOnlySpan<byte> content, bool ownerOnly)
    {
        string temporary = path + TemporarySuffix;
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (ownerOnly && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        var stream = new FileStream(temporary, options);
        try
        {
            using (stream)
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }
            File.Move(temporary, path, overwrite: true);
        }
        catch
        {
            File.Delete(temporary);
            throw;
        }
    }

    // The new name outlasts a power cut only once its folder is flushed, and the framework cannot open a folder.
    static void FlushFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) return;

        int descriptor = Open(folder, flags: 0);
        if (descriptor < 0) return;
        Sync(descriptor);
        Close(descriptor);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fsync")]
    private static partial int Sync(int descriptor);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int descriptor);
}
