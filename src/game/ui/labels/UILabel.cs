namespace Lanternloft.UI;

/// <summary>Shows a ready string in one of the type roles. Sentences wrap; what is still too large shrinks to fit.</summary>
public sealed class UILabel : UITextBase
{
    [TemplateField] string _text = "";
    [TemplateField] TypeRole _role;

    /// <summary>0 takes the role's size.</summary>
    [TemplateField] int _size;

    [TemplateField] TextEmphasis _emphasis;
    [TemplateField] TextAnchor _alignment = TextAnchor.MiddleCenter;

    /// <summary>Off by default, since names that players typed must never be read as tags.</summary>
    [TemplateField] bool _richText;

    Font? _font;

    public string Text
    {
        get => _text;
        set => SetShape(ref _text, value);
    }

    /// <summary>The size in canvas units at which the text is drawn if it fits.</summary>
    public int Size
    {
        get => _size > 0 ? _size : _role.Size;
        set => SetShape(ref _size, value);
    }

    // Toffee, as nearly all text is.
    public UILabel() => color = Color.FromRgb(0x6B432C);

    protected override Font? ResolveFont() => _font ??= _role.Font;

    protected override TextRequest GetGenerationSettings(Vector2 extents) => new(_text, ResolveFont(), Size)
    {
        LineSpacing = _role.LineSpacing,
        Emphasis = _emphasis,
        Anchor = _alignment,
        Extents = extents,
        Pivot = Rect?.Pivot ?? default,
        ScaleFactor = pixelsPerUnit,
        Color = color,
        RichText = _richText,
        Wrap = _role == TypeRole.Body,
        BestFit = true,
        MinSize = Math.Min(Size, TypeRoles.SmallestSize),
        MaxSize = Size,
    };
}
