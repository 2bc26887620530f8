using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>Shows the shiny cells of a play, and collects each when it is filled. It lies on the board.</summary>
public sealed partial class NonogramShinyCellMgr : Component, IColorChipBinding
{
    const float FadeOutSeconds = 0.4f, ExplanationY = 44;

    // Of the tips, the one that explains these cells.
    const int Tip = 6;

    [TemplateField] Template _shinyIcon = null!;

    [Inject] NonogramContext _ctx;
    [Inject] ShinyCells _shinyCells;
    [Inject] ShinyCellRewards _rewards;

    readonly OrderedDictionary<Coord, UIGraphic> _cells = [];
    int? _collectOnFrame;

    /// <summary>Hints keep off these.</summary>
    public CellIndex[] BakeActiveCellIndices() => [.. _cells.Keys.Select(cell => cell.Idx(_ctx.LevelData.Size))];

    public void Apply(ColorChipset colors)
    {
        foreach (UIGraphic icon in _cells.Values) icon.color = colors.Hint_ShinyCell;
    }

    protected override void OnStart()
    {
        foreach (Coord cell in _shinyCells.RecallOrSample(_ctx.Lv, _ctx.BoardModel, _ctx.IsReplay, _ctx.IsContinued))
        {
            SceneObject icon = Obj.Instantiate(_shinyIcon, Node);
            icon.Rect!.AnchoredPosition = cell.CalcBoardLPos();
            _cells.Add(cell, icon.Get<UIGraphic>()!);
        }
        if (_cells.Count == 0) return;

        Apply(_ctx.ColorChipset);
        _rewards.Prewarm();

        // The stroke's own frame belongs to the marks, and perhaps to the win's transaction.
        _ctx.EventBus.AfterFillCellWithStroke += (_, _, _) => _collectOnFrame ??= Clocks.Frame + 1;
        _ctx.EventBus.AfterMistake += (cell, _) => Remove(cell);
        _ctx.EventBus.OnGameCompleteDone += FadeOutAll;
        _ctx.EventBus.OnGameLeave += ForgetIfDropped;
        if (!_shinyCells.HasClaimedBefore) ExplainAsync().Forget();
    }

    protected override void OnUpdate()
    {
        if (!(Clocks.Frame >= _collectOnFrame)) return;

        _collectOnFrame = null;
        for (int i = _cells.Count - 1; i >= 0; i--)
        {
            var (cell, icon) = _cells.GetAt(i);
            if (_ctx.BoardModel[cell].IsBlank()) continue;

            // First, so that it cannot pay twice, whatever becomes of the reward.
            Vector2 place = icon.Node.Position.AsVector2();
            Remove(cell);
            _rewards.Grant(_ctx.Lv, cell, place);
        }
    }

    async Task ExplainAsync()
    {
        await Wait.Until(() => _ctx.Timer.Started, Lifetime);
        if (_cells.Count == 0) return;

        // Towards the board's middle, so that no clue is covered.
        var (cell, icon) = _cells.GetAt(0);
        bool isBelow = 2 * cell.Y >= _ctx.BoardModel.BoardSize;
        TextKey explanation = TextKeys.NonogramTipsEntries(Tip, TextKeys.NonogramTipsEntriesPart.Desc);
        Tooltipper.Instance.Pop(
            explanation, isBelow ? TooltipSkin.Below : TooltipSkin.Default, _ctx.Activity.Node, icon.Node,
            isBelow ? -ExplanationY : ExplanationY, within: _ctx.Board.Rect);
    }

    void Remove(Coord cell)
    {
        if (!_cells.Remove(cell, out UIGraphic? icon)) return;

        Tooltipper.Instance.CloseImmediateOnAnchor(icon.Node);
        icon.SceneObject.Destroy();
        _shinyCells.Store(_ctx.Lv, [.. _cells.Keys]);
    }

    void ForgetIfDropped(bool dropsBoard)
    {
        if (dropsBoard) _shinyCells.Store(_ctx.Lv, []);
    }

    void FadeOutAll()
    {
        foreach (UIGraphic icon in _cells.Values)
        {
            Tooltipper.Instance.CloseImmediateOnAnchor(icon.Node);
            icon.SceneObject.Get<CanvasGroup>()!.TweenFade(0, FadeOutSeconds).OnComplete_DestroyTargetHost();
        }
        _cells.Clear();
    }
}
