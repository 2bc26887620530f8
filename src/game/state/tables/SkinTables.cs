using Lanternloft.GameRules;

namespace Lanternloft.State;

// What each look of the board and of the tower costs, and how it is won.

/// <param name="Price">Zero for a skin that is not sold for gold.</param>
public readonly record struct NonogramSkinInfo(NonogramSkinKey Key, SkinUnlockCondition UnlockCondition, Gold Price);

public sealed class NonogramSkinTable(IEnumerable<NonogramSkinInfo> rows) : RowTable<NonogramSkinInfo>(rows)
{
    public static NonogramSkinTable Instance => Tables.NonogramSkin;

    public NonogramSkinInfo this[NonogramSkinKey key] => Data[key.Val()];

    public GenericSkinInfo[] BuildGenericSkinData(IEnumerable<NonogramSkinKey> order) =>
        [.. order.Select(key => new GenericSkinInfo(this[key]))];
}

/// <param name="Price">Zero for a skin that is not sold for gold.</param>
public readonly record struct TowerSkinInfo(TowerSkinKey Key, SkinUnlockCondition UnlockCondition, Gold Price);

public sealed class TowerSkinTable(IEnumerable<TowerSkinInfo> rows) : RowTable<TowerSkinInfo>(rows)
{
    public static TowerSkinTable Instance => Tables.TowerSkin;

    public TowerSkinInfo this[TowerSkinKey key] => Find(key, row => row.Key);

    public GenericSkinInfo[] BuildGenericSkinData(IEnumerable<TowerSkinKey> order) =>
        [.. order.Select(key => new GenericSkinInfo(this[key]))];
}

/// <summary>A row of either skin table, for screens that treat both kinds alike.</summary>
public readonly record struct GenericSkinInfo(byte Key, SkinUnlockCondition UnlockCondition, Gold Price)
{
    public GenericSkinInfo(NonogramSkinInfo skin) : this(skin.Key.Val(), skin.UnlockCondition, skin.Price) { }
    public GenericSkinInfo(TowerSkinInfo skin) : this(skin.Key.Val(), skin.UnlockCondition, skin.Price) { }
}
