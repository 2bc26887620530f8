using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>The number of an asset inside a numbered bundle.</summary>
public enum AssetIndex : ushort;

/// <summary>Names an asset that is one of a series, such as the third picture of the twelfth cat.</summary>
public readonly record struct AssetLocation(AssetBundleId BundleId, AssetIndex AssetIndex)
{
    /// <summary>What the asset is called inside its bundle.</summary>
    internal string EntryName => ((ushort)AssetIndex).ToString(CultureInfo.InvariantCulture);

    public override string ToString() => $"${BundleId.Name()}:{EntryName}";
}

public static class AssetIndexUtils
{
    public static AssetLocation Locate(AssetBundleMajor major, int minor, int index) =>
        new(AssetBundleIdUtils.Of(major, minor), (AssetIndex)index);
}
