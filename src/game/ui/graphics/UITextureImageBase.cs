namespace Lanternloft.UI;

/// <summary>A graphic that is drawn from a whole texture. Without one it shows nothing.</summary>
public abstract class UITextureImageBase : UIGraphic
{
    [TemplateField] Texture? _texture;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            if (value == _texture) return;
            _texture = value;
            SetVisualDirty();
        }
    }

    public override Texture mainTexture => _texture.IsAlive() ? _texture : base.mainTexture;

    protected abstract void OnPopulateMesh(Texture texture, RectF rect, Color color, MeshBuilder builder);

    protected sealed override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (_texture.IsAlive()) OnPopulateMesh(_texture, Area, color, builder);
    }

    protected override void OnAnimated()
    {
        SetVisualDirty();
        SetRaycastDirty();
    }
}
