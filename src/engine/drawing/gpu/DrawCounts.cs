namespace Lanternloft.Engine;

/// <summary>The work that drawing has done. Take <see cref="Total"/> before and after something, and subtract.</summary>
/// <param name="Draws">Draw calls.</param>
/// <param name="UploadedBytes">Pixels, vertices, indices and element values sent to the graphics card.</param>
/// <param name="Rebuilds">Walks through the scenes, batch plans, and meshes copied into a batch.</param>
public record struct DrawCounts(long Draws, long UploadedBytes, long Rebuilds)
{
    internal static DrawCounts Running;

    public static DrawCounts Total => Running;

    public static DrawCounts operator -(DrawCounts after, DrawCounts before) =>
        new(after.Draws - before.Draws, after.UploadedBytes - before.UploadedBytes, after.Rebuilds - before.Rebuilds);
}
