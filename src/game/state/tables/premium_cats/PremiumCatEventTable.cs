using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class PremiumCatEventTable(IEnumerable<PremiumCatEventInfo> rows) : RowTable<PremiumCatEventInfo>(rows)
{
    public static PremiumCatEventTable Instance => Tables.PremiumCatEvent;

    public PremiumCatEventInfo this[CatType cat] => Find(cat, row => row.CatType);
}
