using Lanternloft.Content;

namespace Lanternloft.Baker;

/// <summary>Bakes the puzzle pictures into level and hint files. It is one job, because no board may equal any other.</summary>
sealed class PuzzleStep : IBakeStep
{
    public IEnumerable<BakeJob> Plan(SourceTree sources) =>
        sources.Find(PictureSet.Folder, ".txt") is [] ? [] : [new(PictureSet.Folder, Bake)];

    static void Bake(BakeContext context)
    {
        var reader = new PuzzleReader(context);
        Dictionary<PictureSet, List<Puzzle>> sets = PictureSet.All.ToDictionary(set => set, reader.Read);

        // One picture too many shifts all behind it, and each of them would be reported as the wrong twin.
        if (!context.HasErrors)
            context.Result.Problems.AddRange(PuzzleJudge.Mismatched(sets[PictureSet.Easy], sets[PictureSet.Normal]));

        List<Puzzle> all = [.. sets.Values.SelectMany(puzzles => puzzles)];
        context.Result.Problems.AddRange([.. PuzzleJudge.Unfair(all), .. PuzzleJudge.Repeated(all)]);

        foreach (var (file, bytes) in sets.SelectMany(set => LevelFiles.Of(set.Key, set.Value)))
            context.Add(new RawAsset(bytes) { Name = file.ToString() }, AssetHome.BuiltIn);
    }
}
