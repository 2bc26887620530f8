using System.Diagnostics;

namespace Lanternloft.Trials;

/// <summary>From the start of the process until the game's first frame has been drawn and written as a PNG.</summary>
public sealed class StartBenchmark : IBenchmark
{
    const int Starts = 7;

    public IEnumerable<Figure> Measure()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-start-");
        double[] seconds = [.. Enumerable.Range(0, Starts).Select(_ => SecondsToFirstPicture(folder.FullName)).Order()];
        folder.Delete(recursive: true);

        yield return new Figure("From start to first picture", seconds[Starts / 2], "s", "under 1 s");
    }

    static double SecondsToFirstPicture(string folder)
    {
        string script = Path.Combine(folder, "script.txt"), picture = Path.Combine(folder, "first.png");
        File.WriteAllText(script, $"0 capture {picture}");

        DateTimeOffset start = TimeProvider.System.GetUtcNow();
        using Process game = DesktopProgram.Start("--headless", "--script", script);
        string errors = game.StandardError.ReadToEnd();
        game.WaitForExit();

        return game.ExitCode == 0
            ? (File.GetLastWriteTimeUtc(picture) - start).TotalSeconds
            : throw new InvalidOperationException($"The game did not start: {errors}");
    }
}
