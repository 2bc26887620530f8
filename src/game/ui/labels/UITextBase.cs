namespace Lanternloft.UI;

/// <summary>A graphic made of glyphs. It keeps them right when the font's texture is packed anew.</summary>
public abstract class UITextBase : UIGraphic
{
    static readonly HashSet<UITextBase> _enabled = [];

    static UITextBase() => Font.Rebuilt += static font =>
    {
        foreach (UITextBase text in _enabled)
            if (text.ResolveFont() == font) text.SetVerticesDirty();
    };

    /// <summary>The layout that is drawn, as of the last rebuild.</summary>
    public TextLayout TextGen { get; } = new();

    public float preferredWidth => Measure(Vector2.Zero).X;

    public float preferredHeight => Measure(new Vector2(Area.Width, 0)).Y;

    public override Texture mainTexture => ResolveFont()?.Texture ?? base.mainTexture;

    /// <summary>None when the font is missing; the graphic then stays empty.</summary>
    protected abstract Font? ResolveFont();

    protected abstract TextRequest GetGenerationSettings(Vector2 extents);

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        TextGen.Build(GetGenerationSettings(Area.Size));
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

    Vector2 Measure(Vector2 extents) => TextLayout.Measure(GetGenerationSettings(extents)) / pixelsPerUnit;
}
