using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using System.Text;

namespace Lanternloft.Text;

/// <summary>One sheet of texts in one language. A line is decoded when it is first asked for.</summary>
/// <param name="texts">The number of lines, where each begins, and then the lines in UTF-8.</param>
/// <param name="lids">The ids of the lines in ascending order. All languages share them.</param>
public sealed class Textset(ReadOnlyMemory<byte> texts, ReadOnlyMemory<byte> lids)
{
    readonly string?[] _decoded = new string?[lids.Length / sizeof(uint)];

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
        int index = MemoryMarshal.Cast<byte, uint>(lids.Span).BinarySearch(lid);
        text = index < 0 ? null : _decoded[index] ??= Decode(index);
        return text is not null;
    }

    string Decode(int index)
    {
        ReadOnlySpan<int> table = MemoryMarshal.Cast<byte, int>(texts.Span);
        int count = table.IsEmpty ? 0 : table[0];
        if (index < count) return Encoding.UTF8.GetString(texts.Span[table[1 + index]..(index + 1 < count ? table[2 + index] : texts.Length)]);

        L.E($"Index out of range: {index}");
        return $"ERROR:{index}";
    }
}
