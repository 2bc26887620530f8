namespace Lanternloft.UI;

/// <summary>
/// One kind of data of a mesh in the making. Its buffer only grows, so building allocates nothing in the long run.
/// </summary>
public sealed class MeshChannel<T> where T : unmanaged
{
    T[] _buffer = new T[64];

    public int Count { get; private set; }

    /// <summary>The elements so far; valid until more are added.</summary>
    public Span<T> Edit() => _buffer.AsSpan(0, Count);

    public void Add(params ReadOnlySpan<T> elements)
    {
        if (Count + elements.Length > _buffer.Length) Array.Resize(ref _buffer, 2 * (Count + elements.Length));
        elements.CopyTo(_buffer.AsSpan(Count));
        Count += elements.Length;
    }

    public void SetUpEmpty() => Count = 0;
}
