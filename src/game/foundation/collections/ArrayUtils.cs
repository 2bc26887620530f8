namespace Lanternloft.Foundation;

public static class ArrayUtils
{
    public static void CopyTo<T>(this ReadOnlySpan<T> slice, T[] destination, int destinationIndex) =>
        slice.CopyTo(destination.AsSpan(destinationIndex));
}
