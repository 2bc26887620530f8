using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>
/// Shows each open block of a held lane twice: in red pushed to where reading begins, and in blue to where it ends. Where the
/// two overlap, the cells are certain.
/// </summary>
public sealed class LaneGuide : Component
{
    public const float FadeDuration = 0.2f;

    [TemplateField] StripedSpan _spanTemplate = null!;
    [TemplateField] CanvasGroup _group = null!;

    readonly List<StripedSpan> _spans = [];
    TweenTracker _fade;
    bool _shown;

    public void Show(Lane lane, ReadOnlySpan<LaneSpan> blocks, BoardModel board, ColorChipset colors)
    {
        var (open, unsettled) = LanePacking.Open(board.Read(lane, stackalloc FillState[LevelData.MaxSize]), blocks);
        blocks = blocks[unsettled];
        Span<int> first = stackalloc int[blocks.Length], last = stackalloc int[blocks.Length];
        LanePacking.Pack(blocks, open, first, last);
        KeepSpans(2 * blocks.Length);

        // Columns are read downwards, but counted upwards.
        Vector2 reading = lane.IsX ? Vector2.UnitX : -Vector2.UnitY;
        for (int k = 0; k < blocks.Length; k++)
        {
            StripedSpan blue = _spans[k], red = _spans[blocks.Length + k];
            blue.Cover(Cells(lane, lane.IsX ? last[k] : first[k], blocks[k].Length));
            blue.Paint(colors.Board_LaneGuideBlueTint, colors.Board_LaneGuideBlueOutline, StripeSlant.Falling, -reading);
            red.Cover(Cells(lane, lane.IsX ? first[k] : last[k], blocks[k].Length));
            red.Paint(colors.Board_LaneGuideRedTint, colors.Board_LaneGuideRedOutline, StripeSlant.Rising, reading);
        }

        if (!SceneObject.ActiveSelf) _group.Alpha = 0;
        SceneObject.SetActive(true);
        _shown = true;
        _fade.Kill();
        _fade = _group.TweenFade(1, FadeDuration).Track();
    }

    public void Hide()
    {
        if (!_shown) return;

        _shown = false;
        _fade.Kill();
        _fade = _group.TweenFade(0, FadeDuration).OnComplete_DeactivateTargetHost().Track();
    }

    static RectF Cells(Lane lane, int begin, int length) =>
        new(lane.GetCoord(begin).VF, lane.IsX ? new Vector2(length, 1) : new Vector2(1, length));

    void KeepSpans(int count)
    {
        while (_spans.Count < count) _spans.Add(_spanTemplate.SceneObject.Clone(Node).Get<StripedSpan>()!);
        for (int i = 0; i < _spans.Count; i++) _spans[i].SceneObject.SetActive(i < count);
    }
}
