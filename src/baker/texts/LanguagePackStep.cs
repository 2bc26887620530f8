using Lanternloft.Text;

namespace Lanternloft.Baker;

/// <summary>
/// Gathers the English texts into their language pack, and the line ids into the pack that all languages share.
/// </summary>
sealed class LanguagePackStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) => [new(LangPackReader.Folder, Bake)];

    static void Bake(BakeContext context)
    {
        var textsets = PuzzleStep.Names(context)
            .GroupBy(line => line.Key.Textset, line => (line.Key.Lid, line.Text))
            .Select(lines => (Id: lines.Key, Entries: Textset.Write(lines)))
            .ToList();
        if (textsets is []) return;

        AddPack(LangPackReader.English, textsets.Select(textset => (textset.Id, textset.Entries.Texts)));
        AddPack(LangPackReader.LidsName, textsets.Select(textset => (textset.Id, textset.Entries.Lids)));

        void AddPack(string name, IEnumerable<(TextsetId, byte[])> entries) =>
            context.AddFile(LangPackReader.PackPath(LangPackReader.Folder, name), LangPackFile.Write(entries));
    }
}
