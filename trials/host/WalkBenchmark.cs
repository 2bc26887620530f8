using System.Diagnostics;

namespace Lanternloft.Trials;

/// <summary>How long the real program takes, without a display, for an hour of game time that nobody looks at.</summary>
public sealed class WalkBenchmark : IBenchmark
{
    const int Minutes = 5;

    public IEnumerable<Figure> Measure()
    {
        yield return Hour("An hour of a walk, before an open puzzle", "tap \"Puzzle 10\"\nwait PauseButton", "sandbox");
        yield return Hour("An hour of a walk, before a tower with cats", "wait PlayButton", "--home", "--populate", "StoryAt 12");
    }

    static Figure Hour(string name, string way, params string[] start)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-walk-");
        string PathOf(string file) => Path.Combine(folder.FullName, file);
        File.WriteAllText(PathOf("walk.txt"), $"""
            {way}
            capture before.png
            +{Minutes * 60} capture after.png
            """);

        using Process game = DesktopProgram.StartIn(folder.FullName, [.. start, "--headless", "--script", "walk.txt"]);
        var (code, errors) = game.EndAsync().GetAwaiter().GetResult();
        TimeSpan taken = File.GetLastWriteTimeUtc(PathOf("after.png")) - File.GetLastWriteTimeUtc(PathOf("before.png"));
        folder.Delete(recursive: true);

        return code == 0
            ? new Figure(name, taken.TotalSeconds * 60 / Minutes, "s", "under 60 s")
            : throw new InvalidOperationException($"The walk failed: {errors}");
    }
}
