namespace Lanternloft.Text;

/// <summary>Reads the textsets of one language from the folder of language packs.</summary>
/// <param name="textsName">The language's code, such as "EN".</param>
public sealed class LangPackReader(string root, string textsName)
{
    public const string Folder = "langpack";
    public const string English = "EN";

    /// <summary>The pack with the line ids, which are the same in all languages.</summary>
    public const string LidsName = "K";

    readonly Dictionary<string, LangPackFile> _packs = [];

    public static string PackPath(string root, string name) => $"{root}/{name}.bin";

    public Textset ReadTextset(TextsetId id) => new(Entry(textsName, id), Entry(LidsName, id));

    ReadOnlyMemory<byte> Entry(string packName, TextsetId id)
    {
        if (!_packs.TryGetValue(packName, out LangPackFile? pack))
            _packs[packName] = pack = LangPackFile.Open(PackPath(root, packName));
        return pack.TryGet(id, out var entry) ? entry : throw new KeyNotFoundException($"{packName}.bin holds no {(uint)id:x8}");
    }
}
