namespace Lanternloft.Foundation;

public static class FS
{
    /// <summary>Reads a small file that ships with the game, given by its path or its <see cref="FileAddress"/>.</summary>
    /// <exception cref="IOException">It cannot be read; the message names the path.</exception>
    public static byte[] PlatformReadBytes(string path)
    {
        try
        {
            return File.ReadAllBytes(FileAddress.PathOf(path) ?? path);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            throw new IOException($"The file '{path}' cannot be read.", e);
        }
    }
}
