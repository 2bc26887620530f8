using Lanternloft.Foundation;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

sealed class CatSource
{
    public CatSource(BakeContext context)
    {
        var rows = ByCat(context, "cats").ToDictionary();
        Unlocks = new(ReadUnlocks(rows));
        Diaries = new(CatUtils.All.Select(cat => ReadDiary(cat, rows[cat])));

        foreach (var (_, row) in ByCat(context, "cat_characters"))
            row.RequireText("room", "character");
    }

    public CatUnlockTable Unlocks { get; }
    public CatDiaryTable Diaries { get; }

    public static CatColorSchemeTable ReadColors(BakeContext context) => new(ByCat(context, "cat_colors").Select(cat =>
    {
        return new CatColorScheme(
            Read("interior_wall"), Read("interior_floor"), Read("ribbon_front"), Read("ribbon_back"), Read("ribbon_shade"),
            Read("treasure_wall"), Read("treasure_floor"), Read("treasure_curtain"), Read("treasure_curtain_shade"));

        Color24 Read(string column)
        {
            Color32 color = context.Colors.Parse(cat.Row.Place, cat.Row[column]);
            return new(color.R, color.G, color.B);
        }
    }));

    static IEnumerable<(CatType Cat, TextRow Row)> ByCat(BakeContext context, string name) =>
        TableStep.Read(context, name).KeyedBy("cat", CatUtils.All);

    static IEnumerable<CatUnlockInfo> ReadUnlocks(Dictionary<CatType, TextRow> rows)
    {
        var previous = MainMissionIndex.None;
        foreach (CatType cat in CatUtils.RegularsOrdered.Concat(CatUtils.PremiumMask))
        {
            TextRow row = rows[cat];
            var opens = MainMissionIndex.None;
            if (cat == CatType.Normal || cat.IsPremium())
                row.Require(row["opens_after"] == "", $"{cat} does not wait for a mission.");
            else
                previous = opens = ReadOpening(cat, row, previous);

            yield return new(cat, opens, (byte)row.Number("price", 0, byte.MaxValue));
        }
    }

    static MainMissionIndex ReadOpening(CatType cat, TextRow row, MainMissionIndex previous)
    {
        MainMissionIndex opens = MainMissionOrderTable.IndexOf(row.Mission("opens_after"));
        row.Require(opens > previous, $"{cat} must open with a main mission after that of the cat who joins before it.");
        row.Require(
            opens < MainMissionOrderTable.IndexOf(MissionKey.First(cat)),
            $"{cat} opens only after its own first mission, so the game would lock up.");
        return opens;
    }

    static CatDiaryInfo ReadDiary(CatType cat, TextRow row) =>
        row.Numbers("diary", 0, Relationship.Last.Val()) is [var a, var b, var c, var d]
            ? new(cat, (Relationship)a, (Relationship)b, (Relationship)c, (Relationship)d)
            : throw new BakeException(row.Place, "A diary has four tags.");
}
