namespace Lanternloft.Server;

/// <summary>What one device has uploaded of one kind, under names that sort by age. The oldest make room for the new.</summary>
static class UploadFolder
{
    const long MostBytes = 256 << 20;

    // What even an empty file takes of the disk.
    const long LeastBytes = 4096;

    // A device that gives up on an answer sends the same file once more, perhaps while the first is still being written.
    static readonly Lock _writing = new();

    public static string Of(string dataFolder, string device, string kind) => Path.Combine(dataFolder, "devices", device, kind);

    public static void Keep(string folder, string name, byte[] content, long mostBytes = MostBytes)
    {
        lock (_writing)
        {
            PrivateFile.CreateFolder(folder);
            PrivateFile.Write(Path.Combine(folder, name), content);

            long bytes = 0;
            var files = new DirectoryInfo(folder).GetFiles();
            foreach (FileInfo file in files.OrderByDescending(file => file.Name, StringComparer.Ordinal))
            {
                bytes += Math.Max(file.Length, LeastBytes);
                if (bytes > mostBytes) file.Delete();
            }
        }
    }
}
