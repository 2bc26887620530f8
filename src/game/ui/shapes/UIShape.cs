namespace Lanternloft.UI;

/// <summary>
/// A graphic of flat colours, built as triangles and therefore sharp at any size. It needs no sprite. Given one whose middle is
/// white, it samples that one spot, and so shares a draw call with neighbours from the sprite's atlas.
/// </summary>
public abstract class UIShape : UIImageBase
{
    protected abstract void AddShape(Color color, MeshBuilder builder);

    protected sealed override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (Sprite.IsAlive()) OnPopulateMesh(Sprite, color, builder);
        else AddShape(color, builder);
    }

    protected sealed override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder)
    {
        AddShape(color, builder);
        builder.UVs.Edit().Fill(sprite.SolidUV());
    }
}
