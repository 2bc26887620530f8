namespace Lanternloft.UI;

/// <summary>Shows a sprite in the world that it makes from a base sprite, and owns what it has made.</summary>
public abstract class WorldSpriteFeed : Component
{
    [TemplateField] SpriteRenderer _sr = null!;
    [TemplateField] Sprite? _baseSprite;

    InstanceHolder<Sprite> _generatedSprite;

    public SpriteRenderer SR => _sr;

    public Sprite? BaseSprite => _baseSprite;

    public void Build()
    {
        if (!_baseSprite.IsAlive()) return;

        Sprite shown = BuildSprite(_baseSprite);
        _generatedSprite.Set(shown == _baseSprite ? null : shown);
        _sr.Sprite = shown;
    }

    /// <returns>A new sprite, or the base sprite itself.</returns>
    protected abstract Sprite BuildSprite(Sprite baseSprite);

    /// <summary>A sprite of that size around its centre, with the builder's mesh and the base sprite's texture.</summary>
    protected static Sprite ToSprite(MeshBuilder builder, Sprite baseSprite, Vector2 size)
    {
        float pixelsPerUnit = baseSprite.PixelsPerUnit;
        var sprite = new Sprite(baseSprite.Texture, new RectF(Vector2.Zero, size * pixelsPerUnit), new(0.5f), pixelsPerUnit);
        builder.FillColoredAndInvalidate(sprite);
        return sprite;
    }

    protected override void OnEnable() => Build();

    protected override void OnDestroy()
    {
        _generatedSprite.Clear();
        if (_sr.IsAlive() && _baseSprite.IsAlive()) _sr.Sprite = _baseSprite;
    }
}
