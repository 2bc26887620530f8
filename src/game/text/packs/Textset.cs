using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using System.Text;

namespace Lanternloft.Text;

/// <summary>One sheet of texts in one language. A line is decoded when it is first asked for.</summary>
public sealed class Textset
{
    readonly ReadOnlyMemory<byte> _texts, _lids;
    readonly string?[] _decoded;

    /// <param name="texts">The number of lines, where each begins, and then the lines in UTF-8.</param>
    /// <param name="lids">The ids of the lines in ascending order. All languages share them.</param>
    public Textset(ReadOnlyMemory<byte> texts, ReadOnlyMemory<byte> lids)
    {
        if (texts.IsEmpty) L.E("Parse: content is null or empty");

        (_texts, _lids) = (texts, lids);
        _decoded = new string?[lids.Length / sizeof(uint)];
    }

    /// <summary>A line that the sheet lacks is logged and shows as its number.</summary>
    public string this[uint lid]
    {
        get
        {
            if (TryGet(lid, out string? text)) return text;

            L.E($"Key not found: {lid}");
            return $"{lid}";
        }
    }

    /// <summary>The two entries that make a textset of these lines.</summary>
    public static (byte[] Texts, byte[] Lids) Write(IEnumerable<(uint Lid, string Text)> lines)
    {
        var sorted = lines.OrderBy(line => line.Lid).ToArray();
        List<int> table = [sorted.Length];
        List<byte> strings = [];
        foreach (var line in sorted)
        {
            table.Add((1 + sorted.Length) * sizeof(int) + strings.Count);
            strings.AddRange(Encoding.UTF8.GetBytes(line.Text));
        }

        uint[] lids = Array.ConvertAll(sorted, line => line.Lid);
        return ([.. MemoryMarshal.AsBytes<int>([.. table]), .. strings], [.. MemoryMarshal.AsBytes<uint>(lids)]);
    }

    public bool TryGet(uint lid, [NotNullWhen(true)] out string? text)
    {
        int index = MemoryMarshal.Cast<byte, uint>(_lids.Span).BinarySearch(lid);
        text = index < 0 ? null : _decoded[index] ??= Decode(index);
        return text is not null;
    }

    string Decode(int index)
    {
        int count = _texts.IsEmpty ? 0 : Word(0);
        if (index >= count)
        {
            L.E($"Index out of range: {index}");
            return $"ERROR:{index}";
        }

        int end = index + 1 < count ? StartOf(index + 1) : _texts.Length;
        return Encoding.UTF8.GetString(_texts.Span[StartOf(index)..end]);
    }

    int StartOf(int index) => Word(1 + index);

    int Word(int number) => BinaryPrimitives.ReadInt32LittleEndian(_texts.Span[(number * sizeof(int))..]);
}
