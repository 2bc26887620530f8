using Lanternloft.Foundation;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

static class PremiumCatSource
{
    public static PremiumCatEventTable Read(BakeContext context)
    {
        TextTable table = TableStep.Read(context, "premium_cats");
        CatMask missing = CatUtils.PremiumMask;
        var events = new List<PremiumCatEventInfo>();
        foreach (TextRow row in table.Rows)
        {
            var cat = row.Name<CatType>("cat");
            row.Require(missing[cat], $"{cat} is no premium cat, or has a row already.");
            missing.Unset(cat);
            events.Add(Read(cat, row));
        }

        if (missing.Any()) context.Error(table.End, $"These premium cats have no sale: {missing}.");
        return new(events);
    }

    static PremiumCatEventInfo Read(CatType cat, TextRow row)
    {
        var sale = new PremiumCatEventInfo(
            cat, ReadMonth("start"), ReadMonth("theme"), ReadMonth("end"), ReadMonth("extended_end"));
        row.Require(sale.IsInNormalSale(sale.ThemeMonth), "The theme month must lie in the sale.");
        return sale;

        Month ReadMonth(string column) => (Month)row.Number(column, Month.First.Val(), Month.Last.Val());
    }
}
