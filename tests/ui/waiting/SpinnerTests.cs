using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class SpinnerTests : PanelFixture
{
    Spinner Spinner => Stage.Get<Spinner>();

    bool IsLocked => !Stage.Root.Input.Touch.Active;

    float Alpha => Stage.Root.Content.FindChild("Spinner")!.SceneObject is { ActiveSelf: true } sign
        ? sign.Get<CanvasGroup>()!.Alpha
        : 0;

    [Fact]
    public void It_locks_at_once_shows_late_and_stays_until_the_last_request_ends()
    {
        (Hold first, Hold second) = (Spinner.Scope(), Spinner.Scope());
        Stage.Pass(0.25);
        Assert.Equal((true, 0), (IsLocked, Alpha));

        first.Dispose();
        Stage.Pass(0.5);
        Assert.Equal((true, 1), (IsLocked, Alpha));

        second.Dispose();
        Assert.Equal((false, 0), (IsLocked, Alpha));
    }

    [Fact]
    public void A_suspension_lowers_it_for_as_long_as_it_lasts()
    {
        using Hold request = Spinner.Scope();
        Stage.Pass(1);
        using (Spinner.Suspend()) Assert.Equal((false, 0), (IsLocked, Alpha));

        Assert.Equal((true, 0), (IsLocked, Alpha));
    }

    [Fact]
    public void Those_who_wait_for_the_barrier_get_it_one_after_the_other()
    {
        var barrier = Stage.Get<InterruptionBarrier>();
        Hold request = Spinner.Scope();
        (Task<Hold> first, Task<Hold> second) = (barrier.WaitAndScopeAsync(), barrier.WaitAndScopeAsync());
        Stage.Step(3);
        Assert.False(first.IsCompleted);

        request.Dispose();
        Stage.Step(3);
        Assert.Equal((true, false), (first.IsCompleted, second.IsCompleted));
    }
}
