using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>A row of either skin table, for screens that treat both kinds alike.</summary>
public readonly record struct GenericSkinInfo(byte Key, SkinUnlockCondition UnlockCondition, Gold Price)
{
    public GenericSkinInfo(NonogramSkinInfo skin) : this(skin.Key.Val(), skin.UnlockCondition, skin.Price) { }
    public GenericSkinInfo(TowerSkinInfo skin) : this(skin.Key.Val(), skin.UnlockCondition, skin.Price) { }
}
