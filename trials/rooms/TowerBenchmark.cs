using System.Diagnostics;
using Lanternloft.App;
using Lanternloft.GameRules;
using Lanternloft.GameSetup;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Trials;

/// <summary>Whole frames of the real home while the wheel rolls it up and down, without the rasteriser.</summary>
sealed class TowerBenchmark : IBenchmark
{
    const string Full = "MissionsDone; AllCollected", Small = "TutorialDone false; StoryAt 12; AllCollected";
    const int SettlingFrames = 240, MeasuredFrames = 1200;
    const float NotchesAFrame = 0.25f;

    public IEnumerable<Figure> Measure()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-tower-");
        Ride full = Roll(Full, folder.FullName), small = Roll(Small, folder.FullName);
        yield return new("Tower of 36 rooms, scrolling: processor time a frame", full.Milliseconds, "ms", "under 2 ms");
        yield return new("Tower of 36 rooms, scrolling: the longest frame", full.Longest, "ms", "under 16 ms");
        yield return new("Tower of 36 rooms, scrolling: allocated in a frame", full.Bytes, "bytes", "0");

        double perRoom = (full.Milliseconds - small.Milliseconds) / (full.Rooms - small.Rooms);
        yield return new("Tower: a room out of sight, each frame", perRoom, "ms", "next to nothing");
        yield return new("Tower of 36 rooms: resident, at most", ResidentMegabytes(folder), "MB", "under 800 MB");
        folder.Delete(recursive: true);
    }

    static Ride Roll(string steps, string folder)
    {
        using IDisposable data = Folders.Open(folder, folder);
        using var session = new DrawingSession(new(540, 960), fillsPixels: false);
        using var scopes = new LaunchScopes();
        Task boot = Launch.BootAsync(LaunchEnv.ThrowAway(Populator.Newb(GameDate.Today()).Apply(steps).User), LaunchRoute.Home);
        while (!boot.IsCompleted) session.RunFrame();
        for (int frame = 0; frame < SettlingFrames; frame++) session.RunFrame();

        int rooms = scopes.Home.Resolve<TowerActor>().Count;
        Node camera = scopes.Home.Resolve<WorldCamera>().Node;
        float direction = -1;
        session.Host.Post(new InputEvent(InputKind.MouseMove, GameWindow.Size / 2));

        // The first ride sees every room for the first time, which is when a frame would be long.
        double longest = Frames().Max(frame => frame.Milliseconds);
        TimeSpan start = Environment.CpuUsage.TotalTime;
        long[] bytes = [.. Frames().Select(frame => frame.Bytes).Order()];
        double milliseconds = (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / MeasuredFrames;

        // A cat's thought, or a visitor on the roof, makes its objects now and then.
        return new(rooms, milliseconds, longest, bytes[^(MeasuredFrames / 20)]);

        IEnumerable<(double Milliseconds, long Bytes)> Frames() => Enumerable.Range(0, MeasuredFrames).Select(_ =>
        {
            if (camera.Position.Y < TowerGeometry.CalculateBoxWorldY(1)) direction = 1;
            else if (camera.Position.Y > TowerGeometry.CalculateBoxWorldY(rooms - 1)) direction = -1;
            session.Host.Post(new InputEvent(InputKind.Wheel, new(0, direction * NotchesAFrame)));

            (long before, long stamp) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            session.RunFrame();
            return (Stopwatch.GetElapsedTime(stamp).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - before);
        });
    }

    // The real program, with a picture of every third floor.
    static double ResidentMegabytes(DirectoryInfo folder)
    {
        File.WriteAllLines(
            Path.Combine(folder.FullName, "walk.txt"),
            ["wait PlayButton", .. Enumerable.Range(0, 13).Select(third => $"floor {third * 3}\ncapture floor.png")]);

        using Process game = DesktopProgram.StartIn(
            folder.FullName, "--home", "--headless", "--populate", Full, "--script", "walk.txt");
        Task<(int Code, string Errors)> end = game.EndAsync();
        long peak = 0;
        while (!game.WaitForExit(milliseconds: 20))
        {
            game.Refresh();
            if (!game.HasExited) peak = Math.Max(peak, game.PeakWorkingSet64);
        }

        var (code, errors) = end.GetAwaiter().GetResult();
        return code == 0 ? peak >> 20 : throw new InvalidOperationException($"The walk failed: {errors}");
    }

    readonly record struct Ride(int Rooms, double Milliseconds, double Longest, long Bytes);
}
