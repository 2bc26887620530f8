using System.Collections;

namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class AsyncTests : IDisposable
{
    readonly Frames _frames = new();
    readonly List<int> _triedAt = [];

    static int Seconds => (int)Math.Round(Clocks.UnscaledNow);

    public void Dispose() => _frames.Dispose();

    [Theory]
    [InlineData(0, 9, false, new int[0])]
    [InlineData(3, 9, false, new[] { 0, 2, 4 })]
    [InlineData(3, 2, true, new[] { 0, 2 })]
    public void A_bounded_retry_pauses_only_between_its_tries(int count, int goodTry, bool succeeds, int[] times)
    {
        Assert.Equal(succeeds, _frames.Finish(AsyncLoop.TryRepeatUntil(count, () => Try(goodTry), intervalRealTimeSec: 2)));
        Assert.Equal(times, _triedAt);
        Assert.Equal(times.LastOrDefault(), Seconds);
    }

    [Fact]
    public void Backing_off_doubles_the_pause_up_to_its_limit_until_the_guard_says_no()
    {
        Assert.False(_frames.Finish(AsyncLoop.RetryWithBackoff(() => Try(goodTry: 9), 1, 5, () => _triedAt.Count < 5)));
        Assert.Equal([0, 1, 3, 7, 12], _triedAt);
    }

    [Fact]
    public void Loops_with_a_limit_say_what_they_gave_up()
    {
        Assert.Equal("Gave up after 1.5s.", TimeoutOf(AsyncLoop.UntilYieldDo(() => Try(1), () => false, 1.5f, 1)));
        Assert.Equal("No ad - gave up after 1s.", TimeoutOf(AsyncLoop.UntilYieldDo(() => Try(1), () => false, 1, 1, "No ad")));
        Assert.Equal("No cell - gave up after 0 frames.", TimeoutOf(AsyncLoop.UntilYield(() => "there", 0, "No cell")));
    }

    [Fact]
    public void A_condition_that_holds_at_the_last_moment_counts()
    {
        Assert.Equal("there", _frames.Finish(AsyncLoop.UntilYield(() => Clocks.Frame == 2 ? "there" : null, 3, "No cell")));
        _frames.Finish(AsyncLoop.UntilYieldDo(() => Try(1), () => Seconds >= 2, 1, intervalRealTimeSec: 2));
        Assert.True(_frames.Finish(TaskUtils.PollUntil(() => Seconds >= 3, 1)));
        Assert.False(_frames.Finish(TaskUtils.PollUntil(() => false, 1)));
    }

    [Fact]
    public void A_cut_ends_the_waiting_and_the_works_late_failure_is_logged()
    {
        using var log = new LogCapture();
        using var cut = new CancellationTokenSource();
        var work = new TaskCompletionSource<int>();
        Task<int> waiting = work.Task.UntilCut(cut.Token);

        cut.Cancel();
        Assert.True(waiting.IsCanceled);

        work.SetException(new IOException("late"));
        log.AssertOnly("late");
        Assert.Same(work.Task, work.Task.UntilCut(cut.Token));
    }

    [Fact]
    public void Without_a_cut_the_waiter_gets_the_works_outcome()
    {
        using var cut = new CancellationTokenSource();
        TaskCompletionSource<int>? good = new();
        var bad = new TaskCompletionSource();
        var (value, failure) = (good.Task.UntilCut(cut.Token), bad.Task.UntilCut(cut.Token));

        Assert.Equal([true, false], [TaskUtils.ClearSetResult(ref good, 5), TaskUtils.ClearSetCanceled(ref good)]);
        bad.SetException(new IOException());

        Assert.Equal(5, _frames.Finish(value));
        Assert.Throws<IOException>(() => _frames.Finish(failure));
    }

    [Fact]
    public void A_shared_wait_resumes_all_its_waiters()
    {
        Task shared = Wait.Seconds(1).Share();

        _frames.Finish(Task.WhenAll(Await(), Await(), Await()));
        Assert.Equal([1, 1, 1], _triedAt);

        async Task Await()
        {
            await shared;
            _triedAt.Add(Seconds);
        }
    }

    [Fact]
    public void A_one_shot_callback_may_store_its_successor()
    {
        Action<int>? callback = null;
        callback = number => callback = next => _triedAt.Add(number + next);

        foreach (int number in new[] { 1, 10, 100 }) ActionUtils.ClearInvoke(ref callback, number);

        Assert.Equal([11], _triedAt);
    }

    [Fact]
    public void A_timer_is_hidden_when_its_routine_ends()
    {
        var timer = new SceneObject("Timer");
        new SceneObject("Widget").Node.Co(CountDown()).ThenDeactivate(timer);

        _frames.Pass(0.9);
        Assert.True(timer.ActiveSelf);
        _frames.Pass(0.2);
        Assert.False(timer.ActiveSelf);

        static IEnumerator CountDown()
        {
            yield return WaitCache._1S;
        }
    }

    Task<bool> Try(int goodTry)
    {
        _triedAt.Add(Seconds);
        return Task.FromResult(_triedAt.Count == goodTry);
    }

    string TimeoutOf(Task loop) => Assert.Throws<TimeoutException>(() => _frames.Finish(loop)).Message;
}
