namespace Lanternloft.UI;

/// <summary>What a graphic that builds its own mesh needs of a sprite.</summary>
/// <param name="UV">The lowest u and v, then the highest.</param>
/// <param name="Size">In pixels.</param>
public readonly record struct SpritePart(Vector4 UV, Vector2 Size)
{
    public static SpritePart Of(Sprite sprite)
    {
        Vector2 min = sprite.OuterUv.Min, max = sprite.OuterUv.Max;
        return new(new(min, max.X, max.Y), sprite.PixelRect.Size);
    }
}
