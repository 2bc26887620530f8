using System.Diagnostics;

namespace Lanternloft.Trials;

/// <summary>The processor time of a game that nobody touches. Without a graphics card, most of it goes into painting.</summary>
public sealed class RestBenchmark : IBenchmark
{
    const int Minute = 60;

    static readonly TimeSpan _untilRest = TimeSpan.FromSeconds(20), _measured = TimeSpan.FromSeconds(10);

    public IEnumerable<Figure> Measure()
    {
        yield return new("A minute of the title, at rest", SecondsAMinute(), "s", "a third of that at 120 pictures a second");
        yield return new("A minute at home, at rest", SecondsAMinute("--home", "--populate", "StoryAt 12"), "s", "likewise");
    }

    static double SecondsAMinute(params string[] arguments)
    {
        using Process game = DesktopProgram.Start(["--headless", "--size", "270x480", .. arguments]);
        game.BeginErrorReadLine();
        try
        {
            if (game.WaitForExit(_untilRest)) throw new InvalidOperationException("The game did not stay.");

            TimeSpan before = ProcessorTime(game);
            game.WaitForExit(_measured);
            return (ProcessorTime(game) - before) / _measured * Minute;
        }
        finally
        {
            game.Kill();
        }
    }

    static TimeSpan ProcessorTime(Process game)
    {
        game.Refresh();
        return game.TotalProcessorTime;
    }
}
