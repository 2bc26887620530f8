namespace Lanternloft.UI;

/// <summary>Only a hovering pen is of the source <see cref="Pen"/>; one that touches is a touch.</summary>
public enum PointerSource : byte { Touch, Mouse, Fake, Pen }

/// <summary>A pointer's source in the top two bits, and below them a number that is never given out twice.</summary>
public enum PointerId : uint { Invalid }

public static class PointerIdUtils
{
    public static bool IsValid(this PointerId id) => id != PointerId.Invalid;
}

public static class PointerSourceUtils
{
    const int SourceShift = 30;

    static uint _issued;

    public static PointerId Issue(PointerSource source) => (PointerId)(++_issued | (uint)source << SourceShift);

    public static PointerSource Source(this PointerId id) => (PointerSource)((uint)id >> SourceShift);
}
