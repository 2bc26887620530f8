using System.Diagnostics;
using Lanternloft.Trials;
using Trace = Lanternloft.Foundation.Trace;

namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class TraceTests : ITraceSink, IDisposable
{
    readonly Frames _frames = new();
    readonly List<TraceBatch> _sealed = [];

    public TraceTests() => Trace.Start(this);

    void ITraceSink.Sealed(TraceBatch batch, bool now) => _sealed.Add(batch);

    public void Dispose()
    {
        Trace.Stop();
        RawInput.Reset();
        _frames.Dispose();
    }

    [Fact]
    public void Events_carry_their_frame_and_a_resume_marks_it()
    {
        _frames.Step();
        Trace.Event(TraceEvent.Resume, Dir.T, 4);
        _frames.Step();
        TraceBatch batch = SealNextFrame();

        Assert.Equal([new EventRecord(1, TraceEvent.Resume, "T", 4)], All(batch.Events));
        Assert.Equal([(1, false), (2, true), (3, false)], All(batch.Frames).Select(frame => (frame.Frame, frame.Resume)));
    }

    [Fact]
    public void Fingers_are_recorded_in_every_frame_and_pointers_when_they_are_reported()
    {
        var (down, up) = (new Vector2(10, 20), new Vector2(30, 40));
        RawInput.Post(new InputEvent(InputKind.TouchDown, down, Id: 3));
        FrameLoop.Update(Frames.FrameSeconds, RawInput.TakeSnapshot);
        Trace.Pointer(7, change: 1, down);
        FrameLoop.Update(Frames.FrameSeconds, RawInput.TakeSnapshot);
        RawInput.Post(new InputEvent(InputKind.TouchUp, up, Id: 3));
        FrameLoop.Update(Frames.FrameSeconds, RawInput.TakeSnapshot);
        FrameLoop.Update(Frames.FrameSeconds, RawInput.TakeSnapshot);

        TraceBatch batch = SealNextFrame();

        Assert.Equal([new(1, 3, Phase: 0, down), new(2, 3, Phase: 2, down), new(3, 3, Phase: 3, up)], All(batch.Touches));
        Assert.Equal([new(1, 7, Phase: 1, down)], All(batch.Pointers));
    }

    [Fact]
    public void A_batch_is_sealed_when_it_is_old_or_half_full_but_never_empty()
    {
        Trace.Seal(now: true);
        _frames.Step(31, seconds: 1);
        for (int i = 0; i < 1030; i++) Trace.Event(TraceEvent.Click);
        _frames.Step();

        Assert.Equal([(31, 0), (1, 6)], _sealed.Select(batch => (batch.Frames.Count, batch.Events.Over)));
        Assert.Equal(_sealed[0].Seq + 1, _sealed[1].Seq);
    }

    [Fact]
    public void A_batch_is_dated_by_the_devices_clock_whatever_the_games_says()
    {
        using var clock = new FixedClock();
        Chrono.SetOverride(TimeSpan.FromDays(1));

        _frames.Step(seconds: 2);
        TraceBatch batch = SealNextFrame();

        Assert.Equal((2, Chrono.SystemUtcNow()), (batch.T0, batch.Utc0));
    }

    [Fact]
    public void Loads_from_the_bundles_count_as_work_of_their_frame()
    {
        B.LoadSync<Material>(Address.UI_Solid);
        B.Load<Material>(Address.UI_Additive).WaitForCompletion();
        _frames.Step();

        Assert.Equal([2, 0], All(SealNextFrame().Frames).Select(frame => frame.Work.Loads));
    }

    [Fact]
    public void A_recycled_batch_comes_back_empty()
    {
        Trace.Event(TraceEvent.Click);
        Trace.Recycle(SealNextFrame());
        SealNextFrame();

        Assert.Same(_sealed[0], SealNextFrame());
        Assert.Equal((1, 0), (_sealed[0].Frames.Count, _sealed[0].Events.Count));
    }

    [Fact]
    public void Values_are_recorded_on_change_and_afresh_after_their_topic_was_off()
    {
        foreach (var (on, zoom) in new[] { (true, float.NaN), (true, float.NaN), (true, 2), (false, 3), (true, 2) })
        {
            Trace.SetTopic(Topic.Camera, on);
            Trace.Put(Topic.Camera, "zoom", zoom);
        }

        Assert.Equal([double.NaN, 2, 2], All(SealNextFrame().Values).Select(record => record.Value.X));
        Assert.Equal(TraceValue.Number(2), SealNextFrame().State[(Topic.Camera, "zoom")]);
    }

    [Fact]
    public void Equal_log_lines_are_cut_and_folded()
    {
        string line = new('x', 5000);
        for (int i = 0; i < 100; i++) EngineLog.Warn(line);
        Trace.Log(line, line, LogKind.Error);

        Assert.Equal(
            [new(0, LogKind.Warning, line[..1024], null, 99), new(0, LogKind.Error, line[..1024], line[..4096])],
            All(SealNextFrame().Logs));
    }

    [Fact]
    public void Other_threads_may_log_but_their_reports_are_only_counted()
    {
        _frames.Step();
        var worker = new Thread(() =>
        {
            Trace.Event(TraceEvent.Upload);
            EngineLog.Warn("slow");
        });
        worker.Start();
        worker.Join();
        TraceBatch batch = SealNextFrame();

        Assert.Equal((0, 1, 2), (batch.Events.Count, batch.OffThread, All(batch.Logs).Single().Frame));
    }

    [Fact]
    public void A_burst_of_slow_loads_is_reported_once_by_its_slowest()
    {
        foreach (var (name, seconds) in new[] { ("Slow", 0.3), ("Slowest", 0.5), ("Slower", 0.4), ("Quick", 0.1) })
        {
            int asked = Trace.Asked();
            _frames.Step(seconds: seconds);
            Trace.Arrived(new SceneObject(name), asked);
        }
        TraceBatch batch = SealNextFrame();

        Assert.Equal([(5, TraceEvent.SlowLoad, "Slowest")], All(batch.Events).Select(each => (each.Frame, each.Kind, each.Text)));
        Assert.Equal([0, 1, 1, 1, 0], All(batch.Frames).Select(frame => frame.Work.SlowLoads));
    }

    [Fact]
    public void A_slow_spawn_is_named_and_one_begun_before_the_recording_is_ignored()
    {
        Trace.Spawned(new SceneObject("Popup"), Trace.Stamp() - Stopwatch.Frequency);
        Trace.Spawned(new SceneObject("Early"), stamp: 0);
        TraceBatch batch = SealNextFrame();

        Assert.Equal("Popup", All(batch.Events).Single(each => each.Kind == TraceEvent.SlowSpawn).Text);
        Assert.True(batch.Frames.Span[0].Work is { Spawns: 1, SpawnMs: >= 1000 });
    }

    [Fact]
    public void A_load_that_held_up_its_frame_is_named()
    {
        Trace.LoadedSync(new RawAsset([]) { Name = "Atlas" }, Trace.Stamp() - Stopwatch.Frequency);

        TraceBatch batch = SealNextFrame();

        Assert.Equal([(TraceEvent.SlowLoadSync, "Atlas")], All(batch.Events).Select(each => (each.Kind, each.Text)));
        Assert.True(batch.Frames.Span[0].Work is { Loads: 1, LoadMs: >= 1000 });
    }

    [Fact]
    public void A_watch_finds_its_object_once_it_exists_and_follows_it()
    {
        Trace.AddWatch("Tower/Cat");
        _frames.Step();
        Node cat = new SceneObject("Cat", new SceneObject("Tower").Node).Node;
        _frames.Step(60);
        cat.Position = new Vector3(1, 2, 3);
        ValueRecord[] values = All(SealNextFrame().Values);

        var found = values.Where(each => each.Key == "Tower/Cat.found");
        Assert.Equal([(1, 0), (61, 1)], found.Select(each => (each.Frame, each.Value.X)));
        Assert.Equal(new ValueRecord(62, Topic.Node, $"{Trace.PathOf(cat)}.pos", TraceValue.Vector(cat.Position)), values[^1]);

        Trace.RemoveWatch("Tower/Cat");
        Assert.False(Trace.On(Topic.Node));
    }

    [Fact]
    public void Eight_paths_can_be_watched_and_recording_them_allocates_nothing()
    {
        for (int i = 0; i < 8; i++) Assert.True(Trace.AddWatch(new SceneObject($"Cat{i}").Name));

        Assert.Equal((true, false), (Trace.AddWatch("Cat0"), Trace.AddWatch("Cat8")));
        Assert.Equal(0, Allocations.Of(() =>
        {
            Trace.Event(TraceEvent.Click, Dir.L);
            _frames.Step();
        }));
    }

    [Fact]
    public void Stopping_discards_what_was_not_sealed()
    {
        Trace.Event(TraceEvent.Click);
        _frames.Step();
        Trace.Stop();
        Trace.Event(TraceEvent.Click);
        Assert.Equal(0, Trace.Stamp());

        Trace.Start(this);
        Assert.Empty(All(SealNextFrame().Events));
        Assert.Single(_sealed);
    }

    static T[] All<T>(Records<T> records) where T : struct => records.Span.ToArray();

    TraceBatch SealNextFrame()
    {
        _frames.Step();
        Trace.Seal(now: true);
        return _sealed[^1];
    }
}
