using System.Diagnostics;
using System.Globalization;

namespace Lanternloft.Trials;

/// <summary>
/// The frames of the walk first-hour that no veil hides, by the processor time of the game's thread. They are laid out but
/// not painted, and what workers would load is left out; compiling counts.
/// </summary>
public sealed class HourBenchmark : IBenchmark
{
    const double Budget = 16;
    const int Named = 8;

    public IEnumerable<Figure> Measure()
    {
        (double Milliseconds, string Line)[] frames = [.. Play().OrderByDescending(frame => frame.Milliseconds)];
        yield return new("Frames of the first hour over 16 ms", frames.Count(frame => frame.Milliseconds > Budget), "", "none");
        foreach (var (milliseconds, line) in frames.DistinctBy(frame => frame.Line).Take(Named))
            yield return new(line, milliseconds, "ms", "under 16 ms");
    }

    static IEnumerable<(double Milliseconds, string Line)> Play()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-hour-");
        File.Copy(Path.Combine(Checkout.Root, "tests", "walks", "first-hour.txt"), Path.Combine(folder.FullName, "first-hour"));
        using Process game = DesktopProgram.StartIn(
            folder.FullName, "--headless", "--size", "540x960", "--script", "first-hour", "--slow-frames", "frames.txt");
        var (code, errors) = game.EndAsync().GetAwaiter().GetResult();
        if (code != 0) throw new InvalidOperationException($"The walk failed in {folder.FullName}: {errors}");

        string[] rows = File.ReadAllLines(Path.Combine(folder.FullName, "frames.txt"));
        folder.Delete(recursive: true);
        return rows.Select(row => row.Split('\t')).Select(row => (double.Parse(row[0], CultureInfo.InvariantCulture), row[1]));
    }
}
