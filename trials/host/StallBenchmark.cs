using System.Globalization;

namespace Lanternloft.Trials;

/// <summary>
/// The frames of busy walks that no veil hides, by the processor time of the game's thread. They are laid out but not painted,
/// and what workers would load is left out; compiling counts.
/// </summary>
public sealed class StallBenchmark : IBenchmark
{
    const double Budget = 16;

    static readonly string[] _walks = ["first-hour", "shop", "music-box", "full-tower", "puzzle-gallery", "ascension"];

    public IEnumerable<Figure> Measure()
    {
        foreach (string walk in _walks)
        {
            (double Milliseconds, string Line)[] frames = [.. SlowFramesOf(walk).OrderByDescending(frame => frame.Milliseconds)];
            yield return new($"Frames of the walk {walk} over 16 ms", frames.Count(frame => frame.Milliseconds > Budget), "", "at most 5");
            if (frames is [var longest, ..]) yield return new($"  the longest, at: {longest.Line}", longest.Milliseconds, "ms", "under 33 ms");
        }
    }

    static IEnumerable<(double Milliseconds, string Line)> SlowFramesOf(string walk)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-stalls-");
        string frames = Path.Combine(folder.FullName, "frames.txt");
        var (code, errors) = Walks.PlayAsync(walk, Path.Combine(folder.FullName, "pictures"), "--slow-frames", frames)
            .GetAwaiter().GetResult();
        if (code != 0) throw new InvalidOperationException($"The walk {walk} failed in {folder.FullName}: {errors}");

        string[] rows = File.ReadAllLines(frames);
        folder.Delete(recursive: true);
        return rows.Select(row => row.Split('\t')).Select(row => (double.Parse(row[0], CultureInfo.InvariantCulture), row[1]));
    }
}
