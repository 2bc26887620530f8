using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <param name="Price">Zero for a skin that is not sold for gold.</param>
public readonly record struct TowerSkinInfo(TowerSkinKey Key, SkinUnlockCondition UnlockCondition, Gold Price);

public sealed class TowerSkinTable(IEnumerable<TowerSkinInfo> rows) : RowTable<TowerSkinInfo>(rows)
{
    public static TowerSkinTable Instance => Tables.TowerSkin;

    public TowerSkinInfo this[TowerSkinKey key] => Find(key, row => row.Key);

    public GenericSkinInfo[] BuildGenericSkinData(IEnumerable<TowerSkinKey> order) =>
        [.. order.Select(key => new GenericSkinInfo(this[key]))];
}
