namespace Lanternloft.Foundation;

public enum Axis : byte
{
    X = 0,
    Y = 1,
}

public static class AxisExtensions
{
    public static int Idx(this Axis axis) => (int)axis;
    public static bool IsX(this Axis axis) => axis == Axis.X;
    public static bool IsY(this Axis axis) => axis == Axis.Y;
    public static T Select<T>(this Axis axis, T forX, T forY) => axis.IsX() ? forX : forY;
    public static string Str(this Axis axis) => axis.Select("X", "Y");
    public static float GetComp(this Vector3 vector, Axis axis) => vector[axis.Idx()];
}
