using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>Draws a frame around a run of cells, from one end to the other.</summary>
public static class BlockHighlightEffectPlayer
{
    const float Margin = 10, StrokeInset = 7;
    const float GrowSeconds = 0.8f;

    /// <param name="reverse">Begins at a row's right end, or at a column's lower one.</param>
    public static SceneObject Play(Template template, Node root, Lane lane, LaneSpan block, bool reverse, Color color)
    {
        bool isFromHighEnd = lane.IsX == reverse;
        float side = isFromHighEnd ? 1 : 0, length = block.Length * Coord.CellSize;
        var size = new Vector2(length + 2 * Margin, Coord.CellSize + 2 * Margin);

        SceneObject frame = template.Instantiate(root);
        UIStroke stroke = frame.GetDown<UIStroke>()!;
        stroke.color = color;
        RectNode outline = stroke.Rect!, clip = frame.Rect!;
        outline.AnchorMin = outline.AnchorMax = outline.Pivot = new(side, 0.5f);
        outline.SizeDelta = size - new Vector2(2 * StrokeInset);
        outline.AnchoredPosition = new(isFromHighEnd ? -StrokeInset : StrokeInset, 0);

        // A column's frame is a row's, turned upright.
        float along = isFromHighEnd ? length + Margin : -Margin;
        Vector2 corner = lane.GetCoord(block.Begin).VF * Coord.CellSize;
        (clip.Pivot, clip.SizeDelta) = (new(side, 0), size with { X = 0 });
        clip.SetLPosXY(corner + (lane.IsX ? new(along, -Margin) : new Vector2(Coord.CellSize + Margin, along)));
        clip.SetRot(lane.IsX ? 0 : 90);
        clip.TweenSizeDeltaX(size.X, GrowSeconds).SetEase(Ease.InOutQuad);
        return frame;
    }
}
