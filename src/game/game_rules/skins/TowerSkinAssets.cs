namespace Lanternloft.GameRules;

public enum TowerSkinElementType : byte { RoofSet, Lobby }

public static class TowerSkinAssets
{
    const TowerSkinElementType Sky = TowerSkinElementType.Lobby + 1;

    public static AssetLocation Locate(TowerSkinKey key, TowerSkinElementType element) =>
        AssetIndexUtils.Locate(AssetBundleMajor.TowerSkins, key.Val(), (int)element);

    public static AssetLocation LocateSky(TowerSkinKey key) => Locate(key, Sky);
}
