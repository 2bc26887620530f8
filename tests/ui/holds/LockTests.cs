using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class LockTests : IDisposable
{
    readonly Frames _frames = new();
    readonly TouchManager _touch = new();
    readonly InputLock _lock;

    public LockTests() => _lock = new InputLock(new TouchLock(_touch), new BackKeyLock(), "InputLock");

    (bool Touch, bool BackKey) Locked => (!_touch.Active, _lock.BackKeyLock.IsLocked);

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Input_comes_back_with_the_last_release()
    {
        Hold first = _lock.Lock(), second = _lock.Lock();
        first.Dispose();
        first.Dispose();
        Assert.Equal((true, true), Locked);

        second.Dispose();
        Assert.Equal((false, false), Locked);
    }

    [Fact]
    public void A_forgotten_hold_names_its_taker_and_ends_with_its_scope()
    {
        var scheme = new InstallScheme();
        _lock.BindChildren(scheme);
        scheme.Build(null, out Kernel kernel).Resolve<InputLock>().Lock();

        Assert.Equal((true, true), Locked);
        Assert.StartsWith("InputLock.Session, taken by LockTests.A_forgotten_hold", TakenHolds.Describe());

        kernel.Dispose();
        Assert.Equal((false, false), Locked);
        Assert.Empty(TakenHolds.All);
    }

    [Theory]
    [InlineData(null, 2)]
    [InlineData(0.5f, 30)]
    public void Timed_locks_let_go_by_themselves(float? seconds, int frames)
    {
        if (seconds is null) _lock.TouchLock.MomentLock();
        else _lock.TouchLock.TimeLock(seconds.Value);

        _frames.Step(frames - 1);
        Assert.False(_touch.Active);
        _frames.Step();
        Assert.True(_touch.Active);
    }

    [Fact]
    public void A_task_that_fails_still_releases_its_hold()
    {
        var work = new TaskCompletionSource();
        Task held = work.Task.Holding(_lock.Lock());
        Assert.False(_touch.Active);

        work.SetException(new IOException());

        Assert.Throws<IOException>(() => _frames.Finish(held));
        Assert.True(_touch.Active);
    }

    [Fact]
    public void A_bag_releases_the_newest_first_whatever_throws_and_not_what_was_handed_on()
    {
        using var log = new LogCapture();
        List<int> released = [];
        var bag = new HoldBag();
        bag.Add(_lock.Lock());
        using HoldBag kept = bag.Keep();
        bag.Add(new Release(() => released.Add(1)));
        bag.Add(new Release(() => throw new IOException("Stuck.")));
        bag.Add(new Release(() => released.Add(3)));

        bag.Dispose();

        Assert.Equal([3, 1], released);
        Assert.False(_touch.Active);
        log.AssertOnly("Stuck.");
    }

    sealed class Release(Action action) : IDisposable
    {
        public void Dispose() => action();
    }
}
