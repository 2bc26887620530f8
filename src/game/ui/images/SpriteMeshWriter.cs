namespace Lanternloft.UI;

/// <summary>The sprite as it is (ID), flipped (F), or together with its mirror image (M), in x, in y or in both.</summary>
public enum UIMeshMode : byte
{
    ID,
    MX,
    MY,
    MXY,
    FX,
    FY,
    FXY,
}

/// <summary>Copies a sprite's own mesh into a builder, so that a trimmed or shaped sprite costs no more than it covers.</summary>
public static class SpriteMeshWriter
{
    /// <param name="origin">The point of the sprite, in its units, about which it is flipped and mirrored.</param>
    /// <param name="at">Where that point comes to lie.</param>
    public static void Add(
        Sprite sprite, UIMeshMode mode, Vector2 origin, Vector2 scale, Vector2 at, Color32 color, MeshBuilder builder)
    {
        ReadOnlySpan<Vector2> copies = mode switch
        {
            UIMeshMode.ID => [new(1, 1)],
            UIMeshMode.MX => [new(1, 1), new(-1, 1)],
            UIMeshMode.MY => [new(1, 1), new(1, -1)],
            UIMeshMode.MXY => [new(1, 1), new(-1, 1), new(-1, -1), new(1, -1)],
            UIMeshMode.FX => [new(-1, 1)],
            UIMeshMode.FY => [new(1, -1)],
            UIMeshMode.FXY => [new(-1, -1)],
            _ => throw new ArgumentOutOfRangeException(nameof(mode), mode, "There is no such way to copy a sprite."),
        };

        foreach (Vector2 sign in copies) builder.AddSpriteMesh(sprite, scale * sign, at - origin * scale * sign, color);
    }
}
