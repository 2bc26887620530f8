using Lanternloft.Baker;

namespace Lanternloft.Tests;

/// <summary>The smallest asset that can refer to others. Its source, NAME.note, is a word, then names of other notes.</summary>
sealed class Note(string text, Note?[] others) : Asset, IStoredAsset<Note>
{
    public string Text => text;

    public Note?[] Others => others;

    public void Write(AssetWriter writer)
    {
        writer.Write(text);
        writer.WriteCount(others.Length);
        foreach (var other in others) writer.WriteReference(other);
    }

    public static Note Read(AssetReader reader) =>
        new(reader.ReadString(), [.. Enumerable.Range(0, reader.ReadCount()).Select(_ => reader.ReadReference<Note>())]);

    public sealed class Step : IBakeStep
    {
        public IEnumerable<BakeJob> Plan(SourceTree sources) => sources.Find("", ".note").Select(path => new BakeJob(path, Bake));

        static void Bake(BakeContext context)
        {
            var (place, words) = context.ReadRows(context.Source).First();
            if (words[0] == "broken") throw new BakeException(place, "It is broken.");

            foreach (string other in words[1..]) context.Expect(place, typeof(Note), other);
            Note?[] others = [.. words[1..].Select(name => new Note("", []) { Name = name })];
            context.Add(new Note(words[0], others) { Name = Path.GetFileNameWithoutExtension(context.Source) });
        }
    }
}
