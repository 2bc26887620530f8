namespace Lanternloft.Text;

/// <summary>The game's texts. So far they exist in English only.</summary>
public static class LangPack
{
    static readonly Dictionary<TextsetId, Textset> _textsets = [];

    static LangPackReader Reader => field ??= new(Path.Combine(Folders.Assets, LangPackReader.Folder), LangPackReader.English);

    public static string Text(TextKey key) => Textset(key.Textset)[key.Lid];

    public static Textset Textset(TextsetId id)
    {
        if (!_textsets.TryGetValue(id, out Textset? textset)) _textsets[id] = textset = Reader.ReadTextset(id);
        return textset;
    }
}
