namespace Lanternloft.UI;

/// <summary>The point of the sprite that lies on the element's pivot.</summary>
public enum UIIconOrigin : byte
{
    SpritePivot,

    /// <summary>
    /// The middle of what the sprite covers. A mirrored axis keeps the sprite's pivot, or the halves would overlap.
    /// </summary>
    GeometryCenter,
}

/// <summary>Adds a sprite around the origin. A scale of 100 gives it the size that it was drawn at.</summary>
public static class UIIconMeshGen
{
    public static void Identity(Sprite sprite, float scale, Color32 color, MeshBuilder builder) =>
        Populate(UIMeshMode.ID, UIIconOrigin.SpritePivot, sprite, scale, color, builder);

    public static void Populate(
        UIMeshMode mode, UIIconOrigin origin, Sprite sprite, float scale, Color32 color, MeshBuilder builder)
    {
        Vector2 point = origin switch
        {
            UIIconOrigin.SpritePivot => Vector2.Zero,
            UIIconOrigin.GeometryCenter => sprite.MeasureGeometry().Center,
            _ => throw new ArgumentOutOfRangeException(nameof(origin), origin, "There is no such origin of an icon."),
        };
        if (mode is UIMeshMode.MX or UIMeshMode.MXY) point.X = 0;
        if (mode is UIMeshMode.MY or UIMeshMode.MXY) point.Y = 0;

        SpriteMeshWriter.Add(sprite, mode, point, new(scale), at: Vector2.Zero, color, builder);
    }
}
