namespace Lanternloft.Engine;

/// <summary>
/// Large arrays whose pixels the graphics card has taken. The collector comes for them so rarely that they would pile up to
/// hundreds of megabytes, so the next pictures use them again. They are held weakly. Any thread may call.
/// </summary>
static class SparePixels
{
    const int LeastLength = 1 << 20;

    static readonly List<WeakReference<byte[]>> _spare = [];

    /// <summary>An array that begins with that many zeros. It may be somewhat longer.</summary>
    public static byte[] Take(int length)
    {
        if (length < LeastLength) return new byte[length];

        // The extra lets it serve pictures that are a little larger, and costs no memory while it is not touched.
        if (Find(length) is not { } array) return new byte[length + length / 4];

        array.AsSpan(0, length).Clear();
        return array;
    }

    /// <summary>Nothing may use the array after this.</summary>
    public static void Give(byte[] array)
    {
        if (array.Length < LeastLength) return;

        lock (_spare) _spare.Add(new(array));
    }

    static byte[]? Find(int length)
    {
        lock (_spare)
        {
            _spare.RemoveAll(static entry => !entry.TryGetTarget(out _));
            for (int i = 0; i < _spare.Count; i++)
            {
                if (!_spare[i].TryGetTarget(out byte[]? array) || array.Length < length || array.Length / 2 > length) continue;

                _spare.RemoveAt(i);
                return array;
            }
            return null;
        }
    }
}
