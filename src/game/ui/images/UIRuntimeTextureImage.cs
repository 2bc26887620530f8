namespace Lanternloft.UI;

/// <summary>A texture that code hands in, stretched over the rectangle. Until there is one it shows its plain colour.</summary>
public sealed class UIRuntimeTextureImage : UIGraphic
{
    public Texture? Texture
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            SetMaterialDirty();
        }
    }

    public override Texture mainTexture => Texture.IsAlive() ? Texture : base.mainTexture;

    protected override void OnPopulateMesh(Color color, MeshBuilder builder) => builder.AddQuad(Area, color, RectF.Unit);
}
