namespace Lanternloft.Server;

/// <summary>Files that only the user who runs the server can read.</summary>
static class PrivateFile
{
    const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static void CreateFolder(string path)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(path);
        else Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>Makes a file private that another library writes, with its companions. It is made if it is not there yet.</summary>
    public static void Guard(string path, params string[] companions)
    {
        if (OperatingSystem.IsWindows()) return;

        // One that is there is not opened: closing it would take away the locks that the library holds on it.
        if (!File.Exists(path)) new FileStream(path, NewFile(FileMode.CreateNew)).Dispose();
        foreach (string file in companions.Prepend(path).Where(File.Exists)) File.SetUnixFileMode(file, OwnerOnly);
    }

    /// <summary>Replaces the file. It is whole and on disk when the call returns.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        string temporary = path + ".tmp";
        using (var file = new FileStream(temporary, NewFile(FileMode.Create)))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        File.Move(temporary, path, overwrite: true);
    }

    public static byte[] ReadOrMake(string path, Func<byte[]> make)
    {
        if (!File.Exists(path)) Write(path, make());
        return File.ReadAllBytes(path);
    }

    static FileStreamOptions NewFile(FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = OwnerOnly;
        return options;
    }
}
