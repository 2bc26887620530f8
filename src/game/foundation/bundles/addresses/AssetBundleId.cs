namespace Lanternloft.Foundation;

/// <summary>A family of numbered bundles. The numbers 0 and 1 belong to the bundles of assets with an address.</summary>
public enum AssetBundleMajor : byte
{
    CatContent = 2,
    Gift = 3,
    NonogramSkins = 4,
    TowerSkins = 5,
    PremiumCatContent = 6,
    CatClip = 7,
    CatBox = 8,
    OrgelContent = 10,
    SharingBadge = 11,
    InteriorOutline = 12,
    AscensionRosette = 13,
    ThemeFont = 14,
    TreasureOutline = 15,
}

/// <summary>Names a bundle file: the family from bit 10 up, the number within the family in the low byte.</summary>
public enum AssetBundleId : ushort
{
    /// <summary>Holds the built-in assets and is open from the start.</summary>
    Shared = 0,
}

public static class AssetBundleIdUtils
{
    public static AssetBundleId Of(AssetBundleMajor major, int minor) =>
        (AssetBundleId)(((int)major & 0x3F) << 10 | minor & 0xFF);

    /// <summary>The name of the bundle's file.</summary>
    public static string Name(this AssetBundleId id) => Path.GetFileName(Paths.GetAssetBundleLoadPath(id));
}
