using System.Buffers.Binary;
using System.Collections;
using System.Runtime.InteropServices;
using System.Text;

namespace Lanternloft.Text;

/// <summary>The strings of one sheet, by position. Each is decoded when it is first asked for.</summary>
public sealed class TextArray : IEnumerable<string>
{
    readonly ReadOnlyMemory<byte> _entry;
    readonly string?[] _decoded;

    /// <param name="entry">The number of strings, where each begins, and then the strings in UTF-8.</param>
    /// <exception cref="ArgumentOutOfRangeException">The number or an offset does not fit the entry.</exception>
    public TextArray(ReadOnlyMemory<byte> entry)
    {
        if (entry.IsEmpty) L.E("Parse: content is null or empty");

        _entry = entry;
        _decoded = new string?[entry.IsEmpty ? 0 : CheckedCount()];
    }

    public int Length => _decoded.Length;

    /// <summary>A position past the end is logged and shows as an error.</summary>
    public string this[int index]
    {
        get
        {
            if ((uint)index < Length) return _decoded[index] ??= Decode(index);

            L.E($"Index out of range: {index}");
            return $"ERROR:{index}";
        }
    }

    public static byte[] Write(IReadOnlyCollection<string> texts)
    {
        List<int> table = [texts.Count];
        List<byte> strings = [];
        foreach (string text in texts)
        {
            table.Add(TableBytes(texts.Count) + strings.Count);
            strings.AddRange(Encoding.UTF8.GetBytes(text));
        }
        return [.. MemoryMarshal.AsBytes<int>([.. table]), .. strings];
    }

    public IEnumerator<string> GetEnumerator() => Enumerable.Range(0, Length).Select(index => this[index]).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static int TableBytes(int count) => (1 + count) * sizeof(int);

    int CheckedCount()
    {
        int count = Word(0);
        bool fits = count >= 0 && count < _entry.Length / sizeof(int);
        for (int index = 0; fits && index < count; index++)
            fits = StartOf(index) >= (index == 0 ? TableBytes(count) : StartOf(index - 1)) && StartOf(index) <= _entry.Length;

        return fits ? count : throw new ArgumentOutOfRangeException("entry", "The table of a textset points outside of it.");
    }

    string Decode(int index)
    {
        int end = index + 1 < Length ? StartOf(index + 1) : _entry.Length;
        return Encoding.UTF8.GetString(_entry.Span[StartOf(index)..end]);
    }

    int StartOf(int index) => Word(1 + index);

    int Word(int number) => BinaryPrimitives.ReadInt32LittleEndian(_entry.Span[(number * sizeof(int))..]);
}
