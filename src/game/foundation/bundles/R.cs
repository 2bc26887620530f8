using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>The built-in assets, which are found by their path and not through the catalogue.</summary>
public static class R
{
    public static T? Load<T>(string path) where T : Asset
    {
        if (!TryLoad(path, out T? asset)) L.E($"Failed to load {typeof(T).Name} from {path}");
        return asset;
    }

    public static bool TryLoad<T>(string path, [NotNullWhen(true)] out T? asset) where T : Asset =>
        (asset = BuiltIn.Find<T>(path)) is not null;
}
