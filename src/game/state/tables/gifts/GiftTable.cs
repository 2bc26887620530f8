using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class GiftTable(IEnumerable<GiftInfo> rows) : RowTable<GiftInfo>(rows)
{
    public static GiftTable Instance => Tables.Gift;

    public GiftInfo this[GiftKey key] => Data[key.Val()];
}
