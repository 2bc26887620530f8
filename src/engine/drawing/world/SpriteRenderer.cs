namespace Lanternloft.Engine;

public sealed class SpriteRenderer : WorldRenderer
{
    static readonly DrawProps _ownValues = new();

    Mesh? _sliced;
    (Sprite, Vector2)? _slicedFor;

    [TemplateField] public Sprite? Sprite { get; set; }

    [TemplateField] public Color Color { get; set; } = Color.White;

    [TemplateField] public bool FlipX { get; set; }

    [TemplateField] public bool FlipY { get; set; }

    /// <summary>Stretches the sprite to this many units, all but its border. Without it the sprite has its own size.</summary>
    [TemplateField] public Vector2? DrawnSize { get; set; }

    internal override Mesh? Shape => !Sprite.IsAlive() ? null : DrawnSize is { } size ? Sliced(Sprite, size) : Sprite.Mesh;

    internal override Matrix4x4 ShapeToWorld =>
        FlipX || FlipY ? Matrix4x4.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1, 1) * Node.World : Node.World;

    private protected override Box3 ShapeBounds => DrawnSize is null && Sprite.IsAlive() ? Sprite.Bounds : base.ShapeBounds;

    private protected override DrawProps OwnValues
    {
        get
        {
            _ownValues.Set(ShaderProp.MainTex, Sprite?.Texture);
            _ownValues.Set(ShaderProp.ElementColor, Color);
            return _ownValues;
        }
    }

    protected override void OnDestroy() => _sliced?.DestroyNow();

    Mesh Sliced(Sprite sprite, Vector2 size)
    {
        _sliced ??= new();
        if (_slicedFor != (sprite, size)) SlicedSprite.Fill(_sliced, sprite, size);
        _slicedFor = (sprite, size);
        return _sliced;
    }
}
