namespace Lanternloft.UI;

/// <summary>A column of its children at their preferred heights, the first on top. It leaves their widths alone.</summary>
public sealed class LayoutCenterV : LayoutComponent, ILayoutElementV, IUILayoutGroup, IUILayoutSelfController
{
    [TemplateField] float _minHeight = -1;
    [TemplateField] PaddingV _padding;
    [TemplateField] float _spacing;
    [TemplateField] bool _reverse;
    [TemplateField] bool _controlSelfSize;

    readonly List<StackEntry> _entries = [];

    public PaddingV Padding
    {
        get => _padding;
        set => SetLayout(ref _padding, value);
    }

    public float Spacing
    {
        get => _spacing;
        set => SetLayout(ref _spacing, value);
    }

    public float preferredHeight { get; private set; } = -1;

    public void CalculateLayoutInputVertical() => preferredHeight = MathF.Max(
        LayoutUtils.CalculateStack(Node, Axis.Y, (_padding.Bottom, _padding.Top), _spacing, _reverse, _entries), _minHeight);

    public void SetLayoutVertical()
    {
        LayoutUtils.Place(_entries, Axis.Y);
        if (_controlSelfSize) Rect!.SetSize(Axis.Y.Idx(), preferredHeight);
    }
}
