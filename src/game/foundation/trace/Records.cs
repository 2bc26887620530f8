namespace Lanternloft.Foundation;

/// <summary>A list that never grows: what does not fit is only counted.</summary>
public sealed class Records<T>(int capacity) where T : struct
{
    /// <summary>The whole buffer; <see cref="Span"/> is its filled part.</summary>
    public T[] Items { get; } = new T[capacity];

    public int Count { get; private set; }

    /// <summary>The number of records that were dropped.</summary>
    public int Over { get; private set; }

    public Span<T> Span => Items.AsSpan(0, Count);

    public bool HalfFull => Count * 2 >= Items.Length;

    public void Add(in T record)
    {
        if (Count < Items.Length) Items[Count++] = record;
        else Over++;
    }

    public void Clear() => (Count, Over) = (0, 0);
}
