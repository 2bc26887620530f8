using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The choice of fill, cross and marker. The space bar swaps the first two.</summary>
sealed class FirstBoardTools : Component
{
    const float SlideUnitsPerSecond = 1600;

    /// <summary>In the order of <see cref="Tools"/>.</summary>
    [TemplateField] Clickable[] _keys = [];
    [TemplateField] RectNode _knob = null!;

    int _chosen;

    public FillState Tool => Tools[_chosen];

    static ReadOnlySpan<FillState> Tools => [FillState.O, FillState.X, FillState.Marker];

    protected override void OnAwake()
    {
        foreach (var (place, key) in _keys.Index()) key.OnClick += _ => _chosen = place;
    }

    protected override void OnUpdate()
    {
        if (RawInput.KeyDown(Key.Space)) _chosen = _chosen == 0 ? 1 : 0;

        float way = _keys[_chosen].Rect!.AnchoredPosition.X - _knob.AnchoredPosition.X;
        float stride = SlideUnitsPerSecond * Clocks.Step;
        if (way != 0) _knob.AnchoredPosition += new Vector2(Math.Clamp(way, -stride, stride), 0);
    }
}
