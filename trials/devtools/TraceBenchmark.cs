using Lanternloft.Devtools;

namespace Lanternloft.Trials;

/// <summary>What a tester's device pays for being recorded, in frames in which a lot happens.</summary>
sealed class TraceBenchmark : IBenchmark, ITraceSink
{
    const int Watches = 8, EventsPerFrame = 10;

    readonly TraceWriter _writer = new();
    readonly List<Node> _watched = [];

    public IEnumerable<Figure> Measure()
    {
        using var frames = new BareFrames((_, _) => { });
        for (int i = 0; i < Watches; i++) _watched.Add(new SceneObject($"Watched{i}").Node);

        double plain = Timing.MillisecondsOf(Frame);
        Trace.Start(this);
        foreach (Node node in _watched) Trace.AddWatch(node.Name);
        double traced = Timing.MillisecondsOf(Frame);
        long bytes = Allocations.Of(Frame);
        Trace.Stop();

        yield return new("Trace: a busy frame", traced - plain, "ms", "under 0.1 ms");
        yield return new("Trace: allocated in it", bytes, "bytes", "0");
        double writing = Timing.MillisecondsOf(WriteHalfMinute());
        yield return new("Trace: writing half a minute, on a worker", writing, "ms", "under 100 ms");
    }

    void ITraceSink.Sealed(TraceBatch batch, bool now) => Trace.Recycle(batch);

    void Frame()
    {
        foreach (Node node in _watched) node.Position += Vector3.One;
        for (uint i = 0; i < EventsPerFrame; i++)
        {
            Trace.Event(TraceEvent.Mark, "busy", i);
            Trace.Pointer(i, change: 2, new(i, i));
        }
        FrameLoop.Update(1 / 60.0);
        FrameLoop.EndFrame();
    }

    Action WriteHalfMinute()
    {
        var (batch, header) = (new TraceBatch(), new TraceHeader());
        for (int i = 0; i < 1800; i++)
        {
            batch.Frames.Add(new(i, i / 60.0, 16.67f, false, new(3.5f, 0, 0, 0, 0, 0)));
            batch.Pointers.Add(new(i, 1, 2, new(i, i / 2f)));
            if (i % 4 == 0) batch.Events.Add(new(i, TraceEvent.Mark, "busy", i));
        }
        return () => _writer.Gzip(batch, header);
    }
}
