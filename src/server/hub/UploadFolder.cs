namespace Lanternloft.Server;

/// <summary>What one device has uploaded of one kind, under names that sort by age. The oldest make room for the new.</summary>
sealed class UploadFolder(string path, long mostBytes)
{
    public void Keep(string name, byte[] content)
    {
        PrivateFile.CreateFolder(path);
        PrivateFile.Write(Path.Combine(path, name), content);

        long bytes = 0;
        foreach (FileInfo file in new DirectoryInfo(path).GetFiles().OrderByDescending(file => file.Name, StringComparer.Ordinal))
        {
            bytes += file.Length;
            if (bytes > mostBytes) file.Delete();
        }
    }
}
