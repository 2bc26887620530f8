using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>Draws an icon for each board skin: a tiny board in its colours, over the lower part of its backdrop.</summary>
sealed class BoardIconStep : IBakeStep
{
    const int CellSide = 27;

    static readonly string[] _marks = ["xOOx", "OOOO", ".OO."];

    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        sources.Find(BoardDrawing.Folder, ArtStep.Ending) is [] ? [] : [new(BoardDrawing.ColorTable, Bake) { IsArt = true }];

    static void Bake(BakeContext context) => ArtStep.AddAll(
        context, "BoardIconSheet", [.. new TextTable(context, context.Source).Rows.Select(row => Draw(context, row))]);

    static Drawing Draw(BakeContext context, TextRow colors)
    {
        var board = new BoardDrawing(context, colors["skin"]);
        XElement svg = board.Whole();
        var marks = _marks.SelectMany((row, y) => row.Select((mark, x) => Mark(mark, x * CellSide, y * CellSide, colors)));
        var icon = XElement.Parse($"""
            <g>
              <clipPath id="icon-edge"><rect x="-118" y="-118" width="236" height="236" rx="40"/></clipPath>
              <g clip-path="url(#icon-edge)">
                <g id="icon-scenery" transform="translate(0 118) scale(0.19) translate(-720 -1920)"/>
              </g>
              <g transform="translate(-54 -84)">
                <rect x="-7" y="-2" width="122" height="95" rx="14" fill="#00000022"/>
                <rect x="-7" y="-7" width="122" height="95" rx="14" fill="#{colors["Board_Container"]}"/>
                <rect x="-2" y="-2" width="112" height="85" rx="9" fill="#{colors["Board_Board"]}"/>
                {string.Concat(marks)}
              </g>
            </g>
            """);
        foreach (XElement element in icon.DescendantsAndSelf()) element.Name = svg.Name.Namespace + element.Name.LocalName;

        XElement[] layers = [.. svg.Elements().Where(element => !Cutting.IsUnseen(element))];
        layers.Remove();
        BoardDrawing.Require(icon, "icon-scenery").Add(layers.Where(layer => layer.Text("id") != "top"));
        svg.Add(icon);
        svg.SetAttributeValue("viewBox", "-120 -120 240 240");
        svg.SetAttributeValue("scale", "1.5");
        return Drawing.Read(context, board.IconName, svg);
    }

    static string Mark(char mark, int x, int y, TextRow colors) => mark switch
    {
        'O' => $"""
            <rect x="{x + 1}" y="{y + 1}" width="25" height="25" rx="6" fill="#{colors["Cell_Shade"]}"/>
            <rect x="{x + 1}" y="{y + 1}" width="25" height="22" rx="6" fill="#{colors["Board_CellO"]}"/>
            <circle cx="{x + 8}" cy="{y + 8}" r="2" fill="#{colors["Cell_Dot"]}"/>
            """,
        'x' => $"""<path d="M{x + 8} {y + 8}l11 11m0 -11l-11 11" stroke="#{colors["Board_CellX"]}" stroke-width="4"/>""",
        _ => "",
    };
}
