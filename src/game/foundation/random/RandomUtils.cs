namespace Lanternloft.Foundation;

public static class RandomUtils
{
    public static Vector2 RandomPoint(this RectF rect) => rect.Point01(Rng.Shared.Unit(), Rng.Shared.Unit());
}
