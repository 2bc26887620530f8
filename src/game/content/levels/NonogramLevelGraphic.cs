using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>A puzzle's picture, stretched over the rectangle.</summary>
public sealed class NonogramLevelGraphic : UIGraphic
{
    Texture? _texture;
    Texture? _drawn;

    public override Texture mainTexture => _texture.IsAlive() ? _texture : base.mainTexture;

    public void SetLevel(NonogramLevel level, bool preferEasy) => SetTexture(NonogramTexture.Load(level, preferEasy));

    /// <summary>The texture stays the caller's.</summary>
    public void SetTexture(Texture texture)
    {
        ReleaseDrawn();
        _texture = texture;
        SetMaterialDirty();
    }

    public void SetPicture(ColorMatrix picture)
    {
        SetTexture(NonogramTexture.Draw(picture));
        _drawn = _texture;
    }

    public void ReleaseDrawn()
    {
        Obj.Destroy(_drawn);
        _drawn = null;
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder) => builder.AddQuad(Area, color, RectF.Unit);

    protected override void OnDestroy()
    {
        ReleaseDrawn();
        base.OnDestroy();
    }
}
