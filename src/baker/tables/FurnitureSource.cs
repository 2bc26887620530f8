using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

sealed class FurnitureSource
{
    const int LowestPrice = 8, HighestPrice = 50;

    readonly Dictionary<InteriorKey, TextRow> _rows = [];
    readonly HashSet<string> _names = [];

    public FurnitureSource(BakeContext context) =>
        Table = new(CatUtils.All.SelectMany(cat => ReadRoom(cat, TableStep.Read(context, $"furniture/{cat}"))));

    public InteriorTable Table { get; }

    public TextRow RowOf(InteriorInfo piece) => _rows[piece.Key];

    IEnumerable<InteriorInfo> ReadRoom(CatType cat, TextTable room)
    {
        foreach (var (index, row) in room.NumberedBy("index", most: InteriorMask.Capacity))
        {
            var key = new InteriorKey(cat, (InteriorIndex)index);
            _rows[key] = row;

            row.RequireText("name", "picture");
            row.Require(_names.Add(row["name"]), $"Another piece is already called '{row["name"]}'.");
            row.OneOf("size", "s", "m", "l");
            row.OneOf("seat", "yes", "");

            string place = row.OneOf("place", "floor", "hang", "rest");
            var price = new Gold(row.Number("price", LowestPrice, HighestPrice));
            byte order = (byte)room.PlaceIn("order", row);
            yield return new(key, order, price, StandsOnFloor: place == "floor", Hangs: place == "hang")
            {
                Parent = row["parent"] == "" ? null : (InteriorIndex)row.Number("parent", 0, room.Rows.Count - 1),
                Unlock = row["unlock"] == "start" ? null : row.Mission("unlock"),
            };
        }
    }
}
