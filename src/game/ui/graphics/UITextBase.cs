namespace Lanternloft.UI;

/// <summary>A graphic made of glyphs. It keeps them right when the font's texture is packed anew.</summary>
public abstract class UITextBase : UIGraphic, IUILayoutElement
{
    static readonly HashSet<UITextBase> _enabled = [];

    static UITextBase() => Font.Rebuilt += static font =>
    {
        foreach (UITextBase text in _enabled)
            if (text.ResolveFont() == font) text.SetVerticesDirty();
    };

    /// <summary>The layout that is drawn, as of the last rebuild. It counts in pixels.</summary>
    public TextLayout TextGen { get; } = new();

    public float unitsPerPixel => 1 / pixelsPerUnit;

    public float preferredWidth => Measure(width: 0).Size.X;

    public float preferredHeight => Measure(Area.Width).Size.Y;

    public override Texture mainTexture => ResolveFont()?.Texture ?? base.mainTexture;

    protected static IReadOnlyCollection<UITextBase> AllEnabled => _enabled;

    /// <summary>None when the font is missing; the graphic then stays empty.</summary>
    public abstract Font? ResolveFont();

    /// <summary>The text as it is drawn, with its tags and line breaks. It holds until the text changes.</summary>
    public abstract ReadOnlySpan<char> ResolveTextToRender();

    /// <summary>The text at its full size in a box of that width, and how far its last line lies below its first.</summary>
    public (Vector2 Size, float LineSpan) Measure(float width) =>
        TextLayout.Measure(ResolveTextToRender(), GetGenerationSettings(new Vector2(width, 0)) with { ScaleFactor = 1 });

    /// <summary>Builds the glyphs now, even where they are culled, for code that reads <see cref="TextGen"/>.</summary>
    public void ForceUpdateGeometry() => UpdateGeometry();

    protected abstract TextRequest GetGenerationSettings(Vector2 extents);

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        TextGen.Build(ResolveTextToRender(), GetGenerationSettings(Area.Size) with { Color = color });
        builder.AddText(TextGen, pixelsPerUnit);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        _enabled.Add(this);
    }

    protected override void OnDisable()
    {
        _enabled.Remove(this);
        TextGen.Release();
        base.OnDisable();
    }
}
