using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class PanelExitTests : PanelFixture
{
    [Fact]
    public void An_exit_that_fails_still_removes_the_panel_and_tells_its_observers()
    {
        SceneObject panel = Attach(panel => panel.Add<FailingExit>());
        var witness = panel.Add<Witness>();
        panel.ExitNearest();
        Stage.Pass(0.5);

        Assert.Equal(["before", "after"], witness.Heard);
        Assert.Empty(Popups.Frames);
        AssertLogged("Stuck in the door.");
    }

    [Fact]
    public void An_observer_that_throws_does_not_stop_the_exit()
    {
        Attach(panel => panel.Add<Witness>().Objects = true).ExitNearest();
        Stage.Pass(0.5);

        Assert.Empty(Popups.Frames);
        AssertLogged("I object.");
    }

    [Fact]
    public void A_second_exit_is_logged_and_does_not_begin_again()
    {
        SceneObject popup = Open();
        var witness = popup.Add<Witness>();
        popup.ExitNearest();
        popup.Node.FindDeep("Tiptoe")!.SceneObject.ExitNearest();
        Stage.Pass(0.5);

        Assert.Single(witness.Heard, "after");
        Assert.Empty(Popups.Frames);
        AssertLogged("already leaving - panel=SampleThirdPopup");
    }

    [Fact]
    public void Waiting_for_an_exit_ends_as_it_begins_or_is_cancelled_without_one()
    {
        (SceneObject closed, SceneObject destroyed) = (Open(), Open());
        (Task exit, Task none) = (closed.OnExitAsync(), destroyed.OnExitAsync());

        closed.ExitNearest();
        Assert.True(exit.IsCompletedSuccessfully);

        Stage.Scopes.CloseHome();
        Stage.Step();
        Assert.True(none.IsCanceled);
    }

    [Fact]
    public void A_task_that_ends_after_its_panel_has_left_closes_nothing()
    {
        SceneObject popup = Open();
        var work = new TaskCompletionSource<int>();
        Task<int> result = work.Task.ContinueWith_ExitNearest(popup);
        popup.ExitNearest();
        work.SetResult(7);

        Assert.Equal(7, Stage.Finish(result));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_popup_sounds_as_it_closes_unless_it_is_silenced(bool silent)
    {
        var tap = new MixTap(Stage);
        SceneObject popup = Open();
        Stage.Pass(3);

        popup.ExitNearest(silent);

        Assert.Equal(silent, MixTap.PeakOf(tap.Record(seconds: 0.5)) < 0.001f);
    }

    sealed class FailingExit : Component, IExitHandler_Async
    {
        public float ExitSec => 0;

        public async Task DoExitAsync(SceneObject target)
        {
            await Wait.Frame();
            throw new InvalidOperationException("Stuck in the door.");
        }
    }

    sealed class Witness : Component, IExitObserver
    {
        public List<string> Heard { get; } = [];

        public bool Objects { get; set; }

        public void Before(SceneObject target) =>
            Heard.Add(Objects ? throw new InvalidOperationException("I object.") : "before");

        public void After(Node? parent) => Heard.Add("after");
    }
}
