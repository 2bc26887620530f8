namespace Lanternloft.Foundation;

public static class RandomUtils
{
    public static Vector2 RandomPoint(this RectF rect) =>
        new(rect.X + rect.Width * Rng.Shared.Unit(), rect.Y + rect.Height * Rng.Shared.Unit());
}
