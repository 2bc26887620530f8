namespace Lanternloft.UI;

/// <summary>
/// The buttons at the foot of a dialog, all of one height. In a row they share the width that those with a
/// <see cref="PreferredWidth"/> leave; in a stack each has all of it.
/// </summary>
public sealed class ButtonComboLayout() : SizeWatchingLayout(Axis.X), ILayoutElementV, IUILayoutGroup
{
    [TemplateField] Arrangement _arrangement;
    [TemplateField] Height _height = Height.Regular;
    [TemplateField] float _spacing = 34;

    readonly List<RectNode> _slots = [];

    public enum Arrangement : byte
    {
        Row,
        Stack,
    }

    /// <summary>The value is the height in units.</summary>
    public enum Height : short
    {
        Regular = 150,
        Large = 192,
    }

    public Arrangement Arranged => _arrangement;
    public Height ButtonHeight => _height;

    public float preferredHeight { get; private set; }

    public static float ComboHeight(Arrangement arrangement, Height height, float spacing, int count)
    {
        int rows = arrangement == Arrangement.Row ? Math.Min(count, 1) : count;
        return rows * (float)height + (rows - 1).LB0() * spacing;
    }

    public void SetLayoutHorizontal()
    {
        UILayoutQuery.GetLaidOutChildren(Node, _slots);
        float width = TakeSize();
        if (_arrangement == Arrangement.Row) PlaceRow(width);
        else foreach (RectNode slot in _slots) LayoutUtils.Place(slot, Axis.X, -width / 2, width);
    }

    public void CalculateLayoutInputVertical()
    {
        UILayoutQuery.GetLaidOutChildren(Node, _slots);
        preferredHeight = ComboHeight(_arrangement, _height, _spacing, _slots.Count);
    }

    public void SetLayoutVertical()
    {
        float height = (float)_height, top = preferredHeight / 2;
        foreach (RectNode slot in _slots)
        {
            LayoutUtils.Place(slot, Axis.Y, top - height, height);
            if (_arrangement == Arrangement.Stack) top -= height + _spacing;
        }
    }

    void PlaceRow(float width)
    {
        float taken = _spacing * (_slots.Count - 1);
        int sharers = 0;
        foreach (RectNode slot in _slots)
        {
            if (FixedWidth(slot) is { } own) taken += own;
            else sharers++;
        }

        float sharedWidth = sharers > 0 ? MathF.Max(width - taken, 0) / sharers : 0;
        float start = -(taken + sharers * sharedWidth) / 2;
        foreach (RectNode slot in _slots)
        {
            float own = FixedWidth(slot) ?? sharedWidth;
            LayoutUtils.Place(slot, Axis.X, start, own);
            start += own + _spacing;
        }
    }

    static float? FixedWidth(RectNode slot) => slot.GetEnabled<PreferredWidth>()?.Value;
}
