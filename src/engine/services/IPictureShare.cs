namespace Lanternloft.Engine;

/// <summary>Hands the player a picture to pass on.</summary>
public interface IPictureShare
{
    /// <summary>Throws if the picture cannot be stored. An older one of that name is replaced.</summary>
    void Share(string fileName, ReadOnlySpan<byte> png);
}

/// <summary>Sharing on a desktop: the picture is written into a folder.</summary>
/// <param name="folder">Without one, pictures stay among the game's own data.</param>
/// <param name="opens">Whether the system's viewer shows each picture.</param>
public sealed class PictureFolder(string? folder = null, bool opens = false) : IPictureShare
{
    public void Share(string fileName, ReadOnlySpan<byte> png)
    {
        string path = Path.GetFullPath(Path.Combine(folder ?? Path.Combine(Folders.Data, "pictures"), fileName));
        SafeFile.Write(path, png);
        if (opens && !SystemOpener.Open(new Uri(path).AbsoluteUri)) EngineLog.Warn($"No viewer has opened '{path}'.");
    }
}
