namespace Lanternloft.GameRules;

/// <summary>All that some purchases grant together. The default grants nothing.</summary>
public record struct IAPReward(
    Gold Gold, Pencil Pencil, Second InfinitePencilDuration, CatMask Cats, TowerSkinMask TowerSkins,
    NonogramSkinMask NonogramSkins, FlagKey FlagsToSet);
