using Lanternloft.Text;

namespace Lanternloft.Baker;

/// <summary>Makes a pack for each language, and the two that all share: the line ids, and the scripts of the scenes.</summary>
sealed class LanguagePackStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) => [new(EnglishTexts.Root, Bake)];

    static void Bake(BakeContext context)
    {
        var english = new EnglishTexts(context);
        if (english.Sheets is []) return;

        RefuseStrayFiles(context);
        using var letters = new FontLetters(context);
        foreach (Lang lang in LangUtils.Ordered)
        {
            var translation = new Translation(context, english, lang);
            Check(context, translation, letters);

            var sets = translation.Lines.OrderBy(line => line.Key.Lid).ToLookup(line => line.Key.Textset);
            AddPack(lang.Code(), english.Ids.Select(id =>
                (id, TextArray.Write([.. sets[id].Select(line => Printed(line.Text, lang))]))));
        }

        var lids = english.Sheets.SelectMany(sheet => sheet.Lines).ToLookup(line => line.Key.Textset, line => line.Key.Lid);
        AddPack(LangPackReader.LidsName,
            english.Ids.Where(id => !id.IsScenario()).Select(id => (id, TextLidArray.Write(lids[id].Order()))));
        AddPack(LangPackReader.ScenariosName,
            english.Sheets.SelectMany(sheet => sheet.Scenes).Select(entry => (entry.Id, entry.Scene.Script)));

        void AddPack(string name, IEnumerable<(TextsetId, byte[])> entries) =>
            context.AddFile(LangPackReader.PackPath(LangPackReader.Folder, name), LangPackFile.Write(entries));
    }

    static string Printed(string text, Lang lang) => PhraseMarks.Add(PrintedQuotes.Set(BoundTitles.Bind(text), lang), lang);

    static void RefuseStrayFiles(BakeContext context)
    {
        string[] tags = [.. LangUtils.Ordered.Select(lang => lang.Tag())];
        foreach (string path in context.Find(EnglishTexts.Root, EnglishTexts.Ending))
        {
            string[] folders = path.Split('/')[1..^1];
            if (folders is [var tag, ..] && !tags.Contains(tag))
                context.Error(
                    new(path), $"There is no language '{tag}'.{NearestName.Hint(tag, tags)} docs/texts.md tells how to add one.");
            else if (folders is ["en", not CatSheet.Folder, ..])
                context.Error(new(path), $"An English set lies directly in {EnglishTexts.Folder}.");
        }
    }

    static void Check(BakeContext context, Translation translation, FontLetters letters)
    {
        foreach (var (_, _, english, own) in translation.Lines)
        {
            if (own is null) continue;

            var mistakes = LineRules.Mistakes(own.Text, english.Text, translation.Lang).Concat(letters.Mistakes(own.Text));
            foreach (string mistake in mistakes) context.Error(own.Place, mistake);
        }
    }
}
