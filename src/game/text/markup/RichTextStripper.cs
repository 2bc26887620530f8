using System.Runtime.InteropServices;

namespace Lanternloft.Text;

/// <param name="Position">The index in the plain text that the tag stood in front of.</param>
public record struct StrippedTag(int Position, int Length);

/// <summary>
/// Takes bold, italic and colour tags out of a text, so that it can be measured and edited, and puts them back.
/// </summary>
public static class RichTextStripper
{
    // A tag of three units at the very end opens a span around nothing, and is left alone.
    const int LeastRoomForTag = 4;

    /// <summary>The tags taken out of one text, in their order; both parts are absent when it had none.</summary>
    /// <param name="Tags">Their texts, one after another.</param>
    public readonly record struct Replacement(List<StrippedTag>? Data, TextBuffer? Tags);

    public static Replacement Strip(TextBuffer text, TextScratch scratch)
    {
        Span<char> units = text.Span;
        if (!FindTag(units, out _, out _)) return default;

        var (data, tags) = (scratch.RentTags(), scratch.RentBuilder());
        Span<char> rest = units;
        int plainLength = 0;
        while (FindTag(rest, out int start, out int length))
        {
            tags.Append(rest.Slice(start, length));
            rest[..start].CopyTo(units[plainLength..]);
            plainLength += start;
            data.Add(new StrippedTag(plainLength, length));
            rest = rest[(start + length)..];
        }
        rest.CopyTo(units[plainLength..]);
        text.Truncate(plainLength + rest.Length);
        return new Replacement(data, tags);
    }

    /// <summary>Also gives the replacement's storage back to the scratch.</summary>
    public static void Restore(Replacement replacement, TextBuffer text, TextScratch scratch)
    {
        if (replacement is not ({ } data, { } tags)) return;

        int restored = 0;
        foreach (var (position, length) in data)
        {
            text.Insert(position + restored, tags.Span.Slice(restored, length));
            restored += length;
        }
        scratch.Return(data);
        scratch.Return(tags);
    }

    /// <summary>Reports that the unit at the index was removed from the plain text.</summary>
    public static void Removed(Replacement replacement, int index) => Shift(replacement, from: index + 1, by: -1);

    /// <summary>Reports a unit inserted into the plain text. A tag that stood at the index ends up behind it.</summary>
    public static void Inserted(Replacement replacement, int index) => Shift(replacement, from: index, by: 1);

    /// <summary>The same string when it has no tags.</summary>
    public static string StripNoRestore(string text, TextScratch scratch)
    {
        if (!FindTag(text, out _, out _)) return text;

        TextBuffer plain = scratch.RentBuilder();
        AppendPlain(text, plain);
        return scratch.ReturnString(plain);
    }

    public static void AppendPlain(ReadOnlySpan<char> text, TextBuffer into)
    {
        for (; FindTag(text, out int start, out int length); text = text[(start + length)..])
            into.Append(text[..start]);
        into.Append(text);
    }

    static void Shift(Replacement replacement, int from, int by)
    {
        foreach (ref StrippedTag tag in CollectionsMarshal.AsSpan(replacement.Data))
            if (tag.Position >= from) tag.Position += by;
    }

    static bool FindTag(ReadOnlySpan<char> text, out int start, out int length)
    {
        for (start = 0; text[start..].IndexOf('<') is >= 0 and var skipped; start++)
        {
            start += skipped;
            length = text.Length - start < LeastRoomForTag ? 0 : LengthOfTag(text[start..]);
            if (length > 0) return true;
        }
        length = 0;
        return false;
    }

    static int LengthOfTag(ReadOnlySpan<char> text)
    {
        ReadOnlySpan<char> name = text[(text[1] == '/' ? 2 : 1)..];
        return name is ['b' or 'i', '>', ..] || name.StartsWith("color") ? text.IndexOf('>') + 1 : 0;
    }
}
