using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>Stacks the title, the board and the chosen control, and fits them into its rectangle.</summary>
public sealed class NonogramPlayfield : Component
{
    [TemplateField] NonogramBoard _board = null!;
    [TemplateField] RectNode _boardContainer = null!, _title = null!;
    [TemplateField] SceneObject _touchControl = null!, _crossControl = null!;

    NonogramControlType? _controlType;
    RectNode? _modeWidgetAnchor;

    public NonogramBoard Board => _board;

    public void ApplyControlLayout(NonogramControlType controlType)
    {
        _touchControl.SetActive(controlType == NonogramControlType.Touch);
        _crossControl.SetActive(controlType != NonogramControlType.Touch);
        _controlType = controlType;
        Layout();
    }

    /// <param name="anchor">A child of the title.</param>
    public void HangModeWidget(RectNode anchor)
    {
        _modeWidgetAnchor = anchor;
        Layout();
    }

    protected override void OnEnable() => Layout();

    protected override void OnRectResized() => Layout();

    void Layout()
    {
        float height = Rect!.LocalRect.Height;
        if (_controlType is not { } type || height <= 0) return;

        var controls = ControlLayout.Get(type);
        var layout = PlayfieldLayout.Solve(height, controls);
        _boardContainer.SizeDelta = _boardContainer.SizeDelta with { Y = controls.ContainerHeight };
        Place(_boardContainer, layout.ContainerTop, layout.ContainerScale);
        _board.FitInto(Rect.LocalRect.Width / layout.ContainerScale);
        Place(_title, layout.TitleY, layout.TitleScale);
        _modeWidgetAnchor?.AnchoredPosition = _modeWidgetAnchor.AnchoredPosition with { Y = layout.TitleWidgetY };
    }

    static void Place(RectNode rect, float y, float scale)
    {
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = y };
        rect.LocalScale = new(scale, scale, 1);
    }
}
