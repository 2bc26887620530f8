namespace Lanternloft.UI;

/// <summary>An item of its preferred height at the top, and one that takes the rest: a heading over a list.</summary>
public sealed class LayoutTopFillV() : SizeWatchingLayout(Axis.Y), IUILayoutGroup
{
    [TemplateField] RectNode? _top;
    [TemplateField] RectNode _fill = null!;
    [TemplateField] PaddingV _padding;
    [TemplateField] float _spacing;

    public void SetLayoutVertical()
    {
        float half = TakeSize() / 2, ceiling = half - _padding.Top;
        if (LayoutUtils.PreferredSizeIfShown(_top, Axis.Y) is { } height)
        {
            LayoutUtils.Place(_top!, Axis.Y, ceiling - height, height);
            ceiling -= height + _spacing;
        }

        float floor = MathF.Min(_padding.Bottom - half, ceiling);
        LayoutUtils.Place(_fill, Axis.Y, floor, ceiling - floor);
    }
}
