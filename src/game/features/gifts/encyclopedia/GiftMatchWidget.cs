using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The cats who love a gift: a portrait for each that was found out, and a question mark for the others.</summary>
public sealed class GiftMatchWidget : Component
{
    const float TooltipY = 56;

    [TemplateField] Template _knownCellTemplate = null!, _unknownCellTemplate = null!;
    [TemplateField] Node _tooltipParent = null!;

    /// <summary>Never empty: where all are left out, one question mark stays.</summary>
    public static List<CatType?> BuildCellData(GiftInfo gift, BitField32 uncoverMask, CatMask exclude)
    {
        List<CatType?> cells = [];
        for (byte index = 0; gift.TryGetMatch(index, out CatType cat); index++)
            if (!exclude[cat]) cells.Add(uncoverMask[index] ? cat : null);
        return cells is [] ? [null] : cells;
    }

    public void FillContent(GiftInfo gift, BitField32 uncoverMask, CatMask exclude)
    {
        Tooltipper.Instance.CloseImmediateOnParent(_tooltipParent);
        foreach (Node old in Node) Obj.DeactivateAndDestroy(old.SceneObject);
        foreach (CatType? cat in BuildCellData(gift, uncoverMask, exclude)) AddCell(cat);
    }

    void AddCell(CatType? cat)
    {
        SceneObject cell = Obj.Instantiate(cat is null ? _unknownCellTemplate : _knownCellTemplate, Node);
        if (cat is { } known) cell.GetDown<CatThumbGraphic>()!.Fill(known);

        TextKey name = cat?.Name() ?? TK(Lines.GiftEncyclo.Tooltip_UndiscoveredMatch);
        cell.Get<Clickable>()!.OnClick +=
            _ => Tooltipper.Instance.Pop(name, TooltipSkin.Default, _tooltipParent, cell.Node, TooltipY);
    }
}
