namespace Lanternloft.Text;

/// <summary>Recognises the tags of rich text, and keeps track of those that are open.</summary>
public static class TextRichTag
{
    /// <summary>The length of the tag that starts at the index; 0 when none does.</summary>
    public static int LengthAt(string text, int index)
    {
        ReadOnlySpan<char> tag = text.AsSpan(index);
        if (tag is not ['<', ..]) return 0;

        ReadOnlySpan<char> name = Name(tag);
        bool closes = tag is [_, '/', ..];
        int nameEnd = (closes ? 2 : 1) + name.Length;
        if (!IsName(name) || nameEnd == tag.Length) return 0;
        if (closes) return tag[nameEnd] == '>' ? nameEnd + 1 : 0;
        if (tag[nameEnd] is not (' ' or '/' or '=' or '>')) return 0;

        int end = tag[nameEnd..].IndexOfAny('>', '<', '\n');
        return end >= 0 && tag[nameEnd + end] == '>' ? nameEnd + end + 1 : 0;
    }

    public static bool IsName(ReadOnlySpan<char> name) =>
        name is "b" or "i" or "size" or "color" or "material" or "quad" or "sprite";

    public static ReadOnlySpan<char> Name(ReadOnlySpan<char> tag)
    {
        ReadOnlySpan<char> rest = tag[(tag is [_, '/', ..] ? 2 : 1)..];
        return rest.IndexOfAnyExceptInRange('a', 'z') is >= 0 and var end ? rest[..end] : rest;
    }

    /// <summary>The innermost open span after the tag.</summary>
    /// <param name="isObject">The tag stands for a thing in the line: it closes itself, or closes nothing that is open.</param>
    public static RichTagSpan? Apply(string tag, RichTagSpan? open, out bool isObject)
    {
        isObject = tag is [.., '/', '>'];
        if (isObject) return open;
        if (tag[1] != '/') return new RichTagSpan(tag, open);
        if (open?.Find(Name(tag)) is { } closed) return closed.Parent;

        isObject = true;
        return open;
    }
}
