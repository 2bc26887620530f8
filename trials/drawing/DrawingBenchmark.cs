namespace Lanternloft.Trials;

/// <summary>A busy screen against the same picture drawn straight through Raylib, and a still screen.</summary>
sealed class DrawingBenchmark : IBenchmark
{
    const int BusyCount = 2000;
    const int StillCount = 500;
    const string Busy = "2,000 moving elements";
    const string Still = "500 still elements";
    const string Unfilled = "without the rasteriser: both sides' clear and draw calls are skipped";

    public bool IsHeadline => true;

    public IEnumerable<Figure> Measure()
    {
        var (ours, raylib) = TimeBusyFrames(fillsPixels: false, rounds: 5);
        yield return new($"{Busy}: processor time, ours / Raylib's", ours / raylib, "x", $"under 1 is faster; {Unfilled}");
        yield return new($"{Busy}: our frame", ours, "ms", "posing them, the engine's whole frame, uploads");
        yield return new($"{Busy}: Raylib's frame", raylib, "ms", "posing them, one DrawTexturePro each, uploads");

        (ours, raylib) = TimeBusyFrames(fillsPixels: true, rounds: 3);
        string filled = FormattableString.Invariant($"{ours:0.##} ms / {raylib:0.##} ms, all threads, on {Gpu.Device}");
        yield return new($"{Busy}: that ratio with the rasteriser", ours / raylib, "x", filled);
        yield return new($"{Busy}: mean difference of the pictures", PictureDifference(BusyCount), "/255", "under 0.5");

        double still = MillisecondsAFrame(new CanvasSwarm(StillCount, fillsPixels: false) { Moves = false });
        var (work, allocated) = CountStillFrame();
        yield return new($"{Still}: processor time a frame", still, "ms", "without the rasteriser");
        yield return new($"{Still}: rebuilds", work.Rebuilds, "", "0");
        yield return new($"{Still}: uploaded", work.UploadedBytes, "bytes", "0");
        yield return new($"{Still}: allocated", allocated, "bytes", "0");
    }

    public static (DrawCounts Work, long AllocatedBytes) CountStillFrame()
    {
        using var swarm = new CanvasSwarm(StillCount) { Moves = false };
        swarm.DrawNextFrame();

        DrawCounts before = DrawCounts.Total;
        swarm.DrawNextFrame();
        return (DrawCounts.Total - before, Allocations.Of(swarm.DrawNextFrame));
    }

    /// <summary>By how many of 255 steps the colours of the two ways to draw differ on average.</summary>
    public static double PictureDifference(int count) => PictureOf(new CanvasSwarm(count))
        .Zip(PictureOf(new RaylibSwarm(count)), (a, b) => Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B))
        .Average() / 3;

    // Taking turns and counting the best round of each keeps other programs' work out of the comparison.
    static (double Ours, double Raylib) TimeBusyFrames(bool fillsPixels, int rounds)
    {
        double ours = double.MaxValue, raylib = double.MaxValue;
        for (int round = 0; round < rounds; round++)
        {
            ours = Math.Min(ours, MillisecondsAFrame(new CanvasSwarm(BusyCount, fillsPixels)));
            raylib = Math.Min(raylib, MillisecondsAFrame(new RaylibSwarm(BusyCount, fillsPixels)));
        }
        return (ours, raylib);
    }

    static double MillisecondsAFrame(SwarmPainter painter)
    {
        using (painter) return Timing.ProcessorMillisecondsOf(painter.DrawNextFrame);
    }

    static Color32[] PictureOf(SwarmPainter painter)
    {
        using (painter)
        {
            painter.DrawNextFrame();
            painter.DrawNextFrame();
            return painter.ReadPicture();
        }
    }
}
