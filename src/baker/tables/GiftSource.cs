using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

static class GiftSource
{
    const int MostGifts = byte.MaxValue + 1;

    public static GiftTable Read(BakeContext context)
    {
        TextTable table = TableStep.Read(context, "gifts");
        return new(table.NumberedBy("key", MostGifts).Select(gift => Read((GiftKey)gift.Number, gift.Row, table)));
    }

    static GiftInfo Read(GiftKey key, TextRow row, TextTable table)
    {
        row.RequireText("name", "picture");

        CatType[] listed = row.Names<CatType>("matches", "cat");
        CatType[] matches = [.. listed.Distinct().Take(GiftInfo.MostMatches)];
        row.Require(matches.Length == listed.Length, $"A gift matches at most {GiftInfo.MostMatches} cats, and each once.");

        byte tier = (byte)row.Number("tier", 0, GiftInfo.HighestTier);
        return new(key, (ushort)table.PlaceIn("order", row), tier, row.Mission("unlock"), matches);
    }
}
