using System.Diagnostics;

namespace Lanternloft.Baker;

static class Program
{
    const string Usage = "Usage: Lanternloft.Baker [SOURCE_FOLDER [BAKED_FOLDER]] [--png PICTURE_FOLDER]";
    const int ProgressMilliseconds = 5000;

    static int Main(string[] args)
    {
        DeviceCulture.SetAside();
        var (folders, pictures) = args is [.. var rest, "--png", var folder] ? (rest, folder) : (args, null);
        if (folders.Length > 2 || folders.Any(word => word.StartsWith('-')))
        {
            Console.Error.WriteLine(Usage);
            return 2;
        }

        try
        {
            return Bake(folders.ElementAtOrDefault(0) ?? "assets", folders.ElementAtOrDefault(1) ?? "artifacts/baked", pictures);
        }
        catch (Exception error) when (SafeFile.IsFileError(error))
        {
            Console.Error.WriteLine($"The bake could not be finished: {error.Message}");
            return 1;
        }
    }

    static int Bake(string sources, string baked, string? pictures)
    {
        var watch = Stopwatch.StartNew();
        var report = BakeShowingProgress(new Bakery(sources, baked));
        if (report.Problems.Count > 0)
        {
            foreach (var (place, sentence) in report.Problems)
                Console.Error.WriteLine(new BakeProblem(place with { File = Path.Combine(sources, place.File) }, sentence));
            Console.Error.WriteLine($"Nothing was baked: {report.Problems.Count} to mend.");
            return 1;
        }

        if (report.JobsRun > 0)
            Console.WriteLine($"Baked {report.JobsRun} of {report.Jobs} in {watch.Elapsed.TotalSeconds:F1} s.");
        if (pictures is not null) TextureDump.Write(baked, pictures);
        return 0;
    }

    static BakeReport BakeShowingProgress(Bakery bakery)
    {
        using var shown = new Timer(_ => Console.WriteLine(bakery.Progress), null, ProgressMilliseconds, ProgressMilliseconds);
        return bakery.Bake();
    }
}
