using Lanternloft.UI;

namespace Lanternloft.Text;

/// <summary>
/// The pictures that texts may hold, in the order of their cells. Each is painted from the art file Icon + its name.
/// </summary>
public enum TextIcon : ushort
{
    Gold = TextSprites.First, Gem, Pencil, RainbowPencil, Star, Heart, Paw, Lock, Hint, Book, Stroke,
}

/// <summary>
/// The texture that holds all <see cref="TextIcon"/>s side by side, and the material that draws them among letters.
/// </summary>
public static class TextSpriteStrip
{
    static readonly ShaderProp _spriteTexId = ShaderProp.Of("_SpriteTex");

    public static Material? Material => field.IsAlive() ? field : field = B.MatSync(Address.TextSpriteMaterial);

    public static RectF UVOf(char unit) => TextSprites.Cell(
        unit, Material?.GetTexture(_spriteTexId) is { } strip ? strip.Width / strip.Height : TextSprites.CellCount);
}

/// <summary>Draws the pictures in the text of the label beside it. Without it their places stay empty.</summary>
public sealed class TextSpriteModifier : MaterialStage, IUIMaterialModifier, IUIMeshModifier
{
    static readonly List<SpriteQuad> _quads = [];

    public Material? GetModifiedMaterial(in GraphicMaterialKey key) => TextSpriteStrip.Material;

    public void ModifyMesh(MeshBuilder builder)
    {
        TextSprites.FindQuads(((LText)graphic).PlainText(), richText: false, _quads, TextScratch.Main);
        foreach ((int quad, char unit) in _quads)
        {
            int first = 4 * quad;
            if (first + 3 >= builder.Poses.Count) break;

            var glyph = RectF.Between(builder.Poses[first].AsVector2(), builder.Poses[first + 3].AsVector2());
            Vector4 square = TextSprites.Square(glyph), uv = TextSprites.UV(TextSpriteStrip.UVOf(unit));
            for (int corner = 0; corner < 4; corner++)
            {
                builder.Poses[first + corner] = new Vector3(CornerOf(square, corner), 0);
                builder.UVs[first + corner] = CornerOf(uv, corner);

                // A picture keeps its own colours, but fades with the text.
                builder.Colors[first + corner] = Color32.White with { A = builder.Colors[first + corner].A };
            }
        }
    }

    protected override void OnEnable() => graphic.SetVisualDirty();

    protected override void OnDisable() => GraphicIfAny?.SetVisualDirty();

    static Vector2 CornerOf(Vector4 box, int corner) => new(corner % 2 == 0 ? box.X : box.Z, corner < 2 ? box.Y : box.W);
}
