namespace Lanternloft.UI;

/// <summary>
/// Fits a <see cref="UISpeechBubble"/> around its content. The object's pivot is the tip of the tail, so a bubble is placed by
/// putting it where the speaker is.
/// </summary>
public sealed class SpeechBubble : LayoutComponent, IUILayoutElement, IUILayoutGroup
{
    [TemplateField] Fit _fit;
    [TemplateField] Vector2 _minSize = new(300, 100);
    [TemplateField] Vector2 _size = new(490, 154);

    /// <summary>Keeps the lower edge of a bubble with a sideways tail in its place while the text grows.</summary>
    [TemplateField] bool _growUp;

    [TemplateField] Padding _padding = new(50, 50, 20, 20);
    [TemplateField] UISpeechBubble _body = null!;
    [TemplateField] RectNode _content = null!;

    Vector2 _box, _contentSize;
    Vector2 _animatedSize = new(float.NaN);

    public enum Fit : byte
    {
        /// <summary>As large as the content prefers, and at least the least size.</summary>
        Label,

        Fixed,

        /// <summary>Of the given width, and as high as the content prefers, up to the given height.</summary>
        Width,
    }

    public record struct Padding(float Left, float Right, float Top, float Bottom);

    public float preferredWidth { get; private set; }
    public float preferredHeight { get; private set; }
    public int layoutPriority => 1;

    /// <inheritdoc cref="UISpeechBubble.Slide"/>
    public float Slide
    {
        get => _body.Slide;
        set => _body.Slide = value;
    }

    public bool Sideways => _body.Sideways;

    public int EdgeAxis => _body.EdgeAxis;

    public bool GrowsUp => _growUp && _fit != Fit.Fixed && Sideways;

    public float Lift => GrowsUp ? _body.Lift : 0;

    public float Along => _body.AlongOn(_box, Lift + _body.Slide);

    /// <summary>The slide that brings a span between two bounds, or centres it on them if it is too long.</summary>
    public static float SlideWithin((float Low, float High) span, float lo, float hi) => (span.High - hi, lo - span.Low) switch
    {
        ( > 0 and var over, > 0 and var under) => (over - under) / 2,
        ( > 0 and var over, _) => over,
        (_, > 0 and var under) => -under,
        _ => 0,
    };

    /// <summary>How far the body reaches along the tail's side with that slide, counted from the tip.</summary>
    public (float Low, float High) BodySpan(float slide) => Span(_box, Lift + slide);

    public bool IsBody(UIGraphic graphic) => graphic == _body;

    public void CalculateLayoutInputHorizontal()
    {
        float padding = _padding.Left + _padding.Right;
        _contentSize.X = _fit == Fit.Label ? UILayoutQuery.CalcPreferredWidth(_content) ?? 0 : _size.X - padding;
        _box.X = _fit == Fit.Label ? MathF.Max(_contentSize.X + padding, _minSize.X) : _size.X;
        preferredWidth = _box.X + (Sideways ? _body.Reach : 0);
    }

    public void CalculateLayoutInputVertical()
    {
        float padding = _padding.Top + _padding.Bottom;
        float wanted = _fit == Fit.Fixed ? 0 : UILayoutQuery.CalcPreferredHeight(_content) ?? 0;
        _box.Y = _fit switch
        {
            Fit.Fixed => _size.Y,
            Fit.Width => Math.Clamp(wanted + padding, _minSize.Y, MathF.Max(_size.Y, _minSize.Y)),
            _ => MathF.Max(wanted + padding, _minSize.Y),
        };
        _contentSize.Y = _fit == Fit.Label ? wanted : _box.Y - padding;
        preferredHeight = _box.Y + (Sideways ? 0 : _body.Reach);
        _body.Lift = GrowsUp ? MathF.Min(Span(_box, 0).Low - Span(_box with { Y = _minSize.Y }, 0).Low, 0) : 0;
    }

    public void SetLayoutHorizontal() => Place(axis: 0, preferredWidth, (_padding.Left - _padding.Right) / 2);

    public void SetLayoutVertical() => Place(axis: 1, preferredHeight, (_padding.Bottom - _padding.Top) / 2);

    protected override void OnDisable()
    {
        base.OnDisable();
        (preferredWidth, preferredHeight, _animatedSize) = (0, 0, new(float.NaN));
    }

    protected override void OnAnimated() => SetLayout(ref _animatedSize, _size);

    (float Low, float High) Span(Vector2 box, float slide)
    {
        (float along, float half) = (_body.AlongOn(box, slide), box[EdgeAxis] / 2);
        return (-along - half, half - along);
    }

    void Place(int axis, float size, float contentShift)
    {
        float fromTip = _body.BodyFromTip(_box, Along)[axis];
        float tip = 0.5f;
        if (axis != EdgeAxis) tip = fromTip > 0 ? 0 : 1;
        else if (_box[axis] > 0) tip -= fromTip / _box[axis];

        Rect!.SetSize(axis, size);
        Rect.Pivot = Rect.Pivot.WithElement(axis, tip);
        _body.Rect!.Pivot = new Vector2(0.5f);
        Hang(_body.Rect, axis, tip, fromTip, _box[axis]);
        Hang(_content, axis, tip, fromTip + contentShift, _contentSize[axis]);
    }

    static void Hang(RectNode part, int axis, float tip, float middle, float size)
    {
        part.AnchorMin = part.AnchorMin.WithElement(axis, tip);
        part.AnchorMax = part.AnchorMax.WithElement(axis, tip);
        part.SizeDelta = part.SizeDelta.WithElement(axis, size);
        part.AnchoredPosition = part.AnchoredPosition.WithElement(axis, middle + (part.Pivot[axis] - 0.5f) * size);
    }
}
