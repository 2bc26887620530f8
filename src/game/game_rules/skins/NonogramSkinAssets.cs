namespace Lanternloft.GameRules;

public static class NonogramSkinAssets
{
    public static AssetLocation Locate(NonogramSkinKey key) =>
        AssetIndexUtils.Locate(AssetBundleMajor.NonogramSkins, key.Val(), 0);
}
