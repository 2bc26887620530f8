using System.Diagnostics;

namespace Lanternloft.Trials;

/// <summary>Bakes the checkout's assets as ./play does: in a process of its own, whose start counts too.</summary>
sealed class BakeBenchmark : IBenchmark
{
    const int IdleRuns = 5;

    public IEnumerable<Figure> Measure()
    {
        var baked = Directory.CreateTempSubdirectory("lanternloft-bake-");
        try
        {
            yield return new("Clean bake", SecondsOfBake(baked), "s", "under 30 s");
            double idle = Enumerable.Range(0, IdleRuns).Select(_ => SecondsOfBake(baked)).Order().ElementAt(IdleRuns / 2);
            yield return new("Bake with nothing to do", idle, "s", "well under 1 s");
        }
        finally
        {
            baked.Delete(recursive: true);
        }
    }

    static double SecondsOfBake(DirectoryInfo baked)
    {
        string[] arguments = ["artifacts/bin/Lanternloft.Baker/release/Lanternloft.Baker.dll", "assets", baked.FullName];
        var watch = Stopwatch.StartNew();
        using var baker = Process.Start(
            new ProcessStartInfo("dotnet", arguments) { WorkingDirectory = Checkout.Root, RedirectStandardOutput = true })!;
        baker.StandardOutput.ReadToEnd();
        baker.WaitForExit();
        return baker.ExitCode == 0 ? watch.Elapsed.TotalSeconds : throw new InvalidOperationException("The bake failed.");
    }
}
