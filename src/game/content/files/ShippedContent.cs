using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Content;

/// <summary>The content files that lie beside the game.</summary>
public static class ShippedContent
{
    /// <summary>Within <see cref="Folders.Assets"/>.</summary>
    public static string PathOf(ContentFile file) => $"content/{file.Name}";

    /// <summary>Gives the "file://" address of a file that is there.</summary>
    public static bool TryResolve(ContentFile file, [NotNullWhen(true)] out string? address)
    {
        string path = Path.Combine(Folders.Assets, PathOf(file));
        address = File.Exists(path) ? FileAddress.Of(path) : null;
        return address is not null;
    }
}
