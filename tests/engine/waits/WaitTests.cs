namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class WaitTests : IDisposable
{
    static readonly Dictionary<string, Func<CancellationToken, ValueTask>> _waits = new()
    {
        ["frame"] = Wait.Frame,
        ["3 frames"] = token => Wait.Frames(3, token),
        ["no time"] = token => Wait.Seconds(0, token),
        ["a second"] = token => Wait.Seconds(1, token),
        ["0.1 s"] = token => Wait.Seconds(0.1f, token),
        ["an unscaled second"] = token => Wait.UnscaledSeconds(1, token),
        ["a real second"] = token => Wait.RealSeconds(1, token),
        ["until what holds"] = token => Wait.Until(() => true, token),
        ["until frame 5"] = token => Wait.Until(() => Clocks.Frame == 5, token),
        ["while before frame 5"] = token => Wait.While(() => Clocks.Frame < 5, token),
    };

    readonly Frames _frames = new();
    readonly CallList _calls = new();

    public void Dispose() => _frames.Dispose();

    [Theory]
    [InlineData("frame", 1)]
    [InlineData("3 frames", 3)]
    [InlineData("no time", 1)]
    [InlineData("a second", 30)]
    [InlineData("0.1 s", 3)]
    [InlineData("an unscaled second", 60)]
    [InlineData("a real second", 60)]
    [InlineData("until what holds", 0)]
    [InlineData("until frame 5", 5)]
    [InlineData("while before frame 5", 5)]
    public void At_double_speed_a_wait_takes_so_many_frames(string wait, int frames)
    {
        Clocks.TimeScale = 2;

        _frames.Finish(_waits[wait](default).AsTask());

        Assert.Equal(frames, Clocks.Frame);
    }

    [Theory]
    [InlineData("a second")]
    [InlineData("until frame 5")]
    public void A_cancelled_wait_throws_in_the_next_pass_and_a_later_one_at_once(string wait)
    {
        using var stop = new CancellationTokenSource();
        Task waiting = _waits[wait](stop.Token).AsTask();

        stop.Cancel();
        Assert.False(waiting.IsCompleted);
        FrameLoop.RunWaits();

        Assert.True(waiting.IsCanceled);
        Assert.True(_waits[wait](stop.Token).AsTask().IsCanceled);
    }

    [Theory]
    [InlineData("frame")]
    [InlineData("no time")]
    public void A_wait_begun_early_in_a_frame_does_not_end_in_that_frame(string wait)
    {
        Task? waiting = null;
        FrameLoop.Prepend(GetType(), FramePhase.EarlyUpdate, () => waiting ??= _waits[wait](default).AsTask());

        _frames.StepUntil(() => waiting is { IsCompleted: true });

        Assert.Equal(2, Clocks.Frame);
    }

    [Fact]
    public void An_error_in_a_condition_reaches_the_waiter() => Assert.Throws<KeyNotFoundException>(() =>
        _frames.Finish(Wait.Until(() => Clocks.Frame < 2 ? false : throw new KeyNotFoundException()).AsTask()));

    [Theory]
    [InlineData("frame")]
    [InlineData("task on the pool")]
    [InlineData("source completed by a worker")]
    public void Every_await_resumes_on_the_main_thread_before_the_updates(string awaited)
    {
        _calls.Record(new SceneObject("view"));
        _frames.Step();
        FrameLoop.Prepend(GetType(), FramePhase.Update, () => _calls.Take());
        var mayEnd = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);

        Task flow = Flow();
        mayEnd.SetResult();
        _frames.Finish(flow);

        Assert.Equal("main:True view.Update view.Late", _calls.Take());

        async Task Flow()
        {
            var source = WaitSource<bool>.Rent();
            switch (awaited)
            {
                case "frame":
                    await Wait.Frame();
                    break;
                case "task on the pool":
                    await Task.Run(() => mayEnd.Task);
                    break;
                default:
                    _ = Task.Run(() => source.TrySetResult(true));
                    await source.Task;
                    break;
            }
            _calls.Add($"main:{FrameLoop.IsMainThread}");
        }
    }

    [Fact]
    public void Completing_a_source_on_the_main_thread_resumes_its_waiter_inside_the_call()
    {
        var plain = new TaskCompletionSource<string>();
        var pooled = WaitSource<string>.Rent();
        Outer().Forget();

        plain.SetResult("plain");
        Assert.Equal("plain", _calls.Take());
        Assert.True(pooled.TrySetResult("pooled"));
        Assert.Equal("pooled outer", _calls.Take());
        Assert.False(pooled.TrySetCanceled());

        async Task Outer()
        {
            await Inner().Quietly();
            _calls.Add("outer");
        }

        async Task Inner()
        {
            _calls.Add(await plain.Task);
            _calls.Add(await pooled.Task);
        }
    }

    [Fact]
    public void A_late_completion_leaves_the_waiters_next_wait_alone()
    {
        WaitSource<int> first = WaitSource<int>.Rent(), second = default;
        AskTwice().Forget();

        Assert.True(first.TrySetResult(1));
        Assert.False(first.TrySetResult(2));
        Assert.False(first.TrySetCanceled());

        Assert.Equal(("1", false, true), (_calls.Take(), first.IsPending, second.IsPending));
        Assert.True(second.TrySetResult(3));
        Assert.Equal("3", _calls.Take());

        async Task AskTwice()
        {
            _calls.Add($"{await first.Task}");
            second = WaitSource<int>.Rent();
            _calls.Add($"{await second.Task}");
        }
    }

    [Fact]
    public void Forgetting_logs_errors_but_not_cancellations()
    {
        using var log = new LogCapture();

        FailNextFrame(new OperationCanceledException()).Forget();
        FailNextFrame(new InvalidOperationException("Spilt milk.")).Forget();
        _frames.Step();

        log.AssertOnly("Spilt milk.");
    }

    [Fact]
    public void Quietly_answers_cancellations_and_passes_errors_on()
    {
        Assert.True(_frames.Finish(Wait.Frame().Quietly().AsTask()));
        Assert.False(_frames.Finish(FailNextFrame(new OperationCanceledException()).Quietly().AsTask()));
        Assert.Throws<KeyNotFoundException>(() => _frames.Finish(FailNextFrame(new KeyNotFoundException()).Quietly().AsTask()));
    }

    [Fact]
    public void A_loop_that_waits_each_frame_allocates_nothing()
    {
        Loop().Forget();

        Assert.Equal(0, Trials.Allocations.Of(() => _frames.Step(10)));

        static async Task Loop()
        {
            while (true)
            {
                await Wait.Frame();
                await Wait.Seconds(0.02);
            }
        }
    }

    static async Task FailNextFrame(Exception error)
    {
        await Wait.Frame();
        throw error;
    }
}
