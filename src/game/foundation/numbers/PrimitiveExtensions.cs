namespace Lanternloft.Foundation;

/// <summary>Assignments that tell whether they changed anything, so that the caller acts only on a change.</summary>
public static class PrimitiveExtensions
{
    public static bool ToTrue(this ref bool flag) => true.CmpSet(ref flag);

    public static bool ToFalse(this ref bool flag) => false.CmpSet(ref flag);

    /// <summary>Sets the flag, and tells whether it was set already.</summary>
    public static bool ToTrueOrElse(this ref bool flag) => !flag.ToTrue();

    /// <summary>Clears the flag, and tells whether it was clear already.</summary>
    public static bool ToFalseOrElse(this ref bool flag) => !flag.ToFalse();

    /// <summary>Stores the value in <paramref name="target"/>, and tells whether that held another.</summary>
    public static bool CmpSet<T>(this T value, ref T target) where T : struct
    {
        bool differs = !EqualityComparer<T>.Default.Equals(value, target);
        target = value;
        return differs;
    }

    public static int Binary(this bool flag) => flag ? 1 : 0;
}
