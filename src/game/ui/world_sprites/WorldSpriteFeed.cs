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

    protected override void OnEnable() => Build();

    protected override void OnDestroy()
    {
        _generatedSprite.Clear();
        if (_sr.IsAlive() && _baseSprite.IsAlive()) _sr.Sprite = _baseSprite;
    }
}
