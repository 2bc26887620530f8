using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <param name="Price">Zero for a skin that is not sold for gold.</param>
public readonly record struct NonogramSkinInfo(NonogramSkinKey Key, SkinUnlockCondition UnlockCondition, Gold Price);

public sealed class NonogramSkinTable(IEnumerable<NonogramSkinInfo> rows) : RowTable<NonogramSkinInfo>(rows)
{
    public static NonogramSkinTable Instance => Tables.NonogramSkin;

    public NonogramSkinInfo this[NonogramSkinKey key] => Data[key.Val()];

    public GenericSkinInfo[] BuildGenericSkinData(IEnumerable<NonogramSkinKey> order) =>
        [.. order.Select(key => new GenericSkinInfo(this[key]))];
}
