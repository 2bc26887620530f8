using Lanternloft.Devtools;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class PanelHostTests : PanelFixture
{
    [Fact]
    public void A_popup_that_was_opened_before_is_seen_in_the_frame_after_the_click()
    {
        Open().ExitNearest();
        var button = Stage.Add<UIHitArea>(200, 200).SceneObject.Add<Clickable>();
        button.OnClick += _ => Popups.OpenAsync(Popup).Forget();
        Stage.Pass(0.5);

        Stage.Click(button);
        Assert.Empty(TakenHolds.All);
        Stage.Step();

        Assert.True(Popups.FindByName("SampleThirdPopup")!.Get<UIPaper>()!.Renderer is { InheritedAlpha: > 0.1f, Depth: >= 0 });
    }

    [Fact]
    public void Five_hundred_openings_leave_as_many_objects_as_one()
    {
        var modals = Stage.Get<ModalOpener>();

        Assert.Equal(CountAfter(1), CountAfter(500));

        (int Components, int Tweens) CountAfter(int openings)
        {
            for (int i = 0; i < openings; i++)
            {
                SceneObject popup = Stage.Finish(Popups.OpenAsync(Popup));
                SceneObject dialog = Stage.Finish(modals.OpenAsync(ModelOpenerUtils.StorageFull())).SceneObject;
                dialog.ExitNearest();
                popup.ExitNearest();
                while (Popups.Frames.Count > 0) Stage.Step(seconds: 0.2);
            }

            Stage.Pass(2);
            List<Component> all = [];
            Scenes.FindAll(all);
            return (all.Count(component => component is not AudioSource), TweenManager.Count);
        }
    }

    [Fact]
    public void Screens_hold_the_barrier_until_the_last_frame_is_back_and_popups_never()
    {
        var barrier = Stage.Scopes.App.Resolve<InterruptionBarrier>();
        Open();
        Assert.False(barrier);

        SceneObject[] screens = [Stage.Finish(Activities.OpenAsync(Screen)), Stage.Finish(Activities.OpenAsync(Screen))];
        Assert.Single(TakenHolds.All);
        foreach (SceneObject screen in screens) screen.ExitNearest();
        Stage.Step(2);
        Assert.True(barrier);

        Stage.Pass(0.5);
        Assert.False(barrier);
    }

    [Fact]
    public void An_owner_closes_what_it_still_owns_the_newest_first()
    {
        SceneObject owner = Open();
        SceneObject[] owned = [Open(owner.Node), Open(owner.Node), Open(owner.Node)];
        owned[1].ExitNearest();
        List<SceneObject> left = [];
        Popups.Leaving += frame => left.Add(frame.Panel.SceneObject);

        owner.ExitNearest();

        Assert.Equal([owner, owned[2], owned[0]], left);
    }

    [Fact]
    public void An_owner_that_leaves_under_the_load_cancels_it()
    {
        SceneObject owner = Attach();
        Task<SceneObject> opening = Popups.OpenAsync(Popup, owner: owner.Node);
        owner.ExitNearest();

        var error = Assert.Throws<OperationCanceledException>(() => Stage.Finish(opening));
        Assert.Equal("SampleThirdPopup: its owner left under the load", error.Message);
        Stage.Pass(0.5);
        Assert.Empty(Popups.Frames);
    }

    [Fact]
    public void An_owner_that_leaves_while_the_panel_is_filled_takes_it_along()
    {
        SceneObject owner = Attach();
        SceneObject panel = Stage.Finish(Popups.OpenDeactivatedAsync(Popup, owner: owner.Node));
        owner.ExitNearest();

        Assert.Throws<OperationCanceledException>(() => Popups.Activate(panel));
        Stage.Pass(0.5);
        Assert.Empty(Popups.Frames);
    }

    [Fact]
    public void A_listener_that_fails_at_the_connection_fails_the_opening()
    {
        Popups.Connected += _ => throw new InvalidOperationException("No room.");

        Assert.Throws<InvalidOperationException>(() => Open());
        Stage.Pass(0.5);
        Assert.Empty(Popups.Frames);
        AssertLogged("No room.");
    }

    [Fact]
    public void A_failed_opening_that_nobody_awaits_is_logged_once()
    {
        Popups.Connected += _ => throw new InvalidOperationException("No room.");
        Popups.OpenAsync(Popup).Forget();
        Stage.Pass(0.5);

        AssertLogged("No room.");
    }

    [Fact]
    public void A_panel_with_rules_of_its_own_gets_none_of_the_hosts()
    {
        var screen = new SceneObject("Screen", rect: true);
        screen.Add<PanelConfigProvider>();
        Activities.AttachInstance(screen);
        Stage.Pass(0.3);
        Assert.True(BoxDims.Over() > 0);

        Stage.Click(new Vector2(20, 20));
        Stage.Pass(0.3);
        Assert.Empty(Activities.Frames);
    }

    [Fact]
    public void A_template_that_is_loaded_opens_within_the_call()
    {
        IAssetOp<Template> load = B.Template(Popup);
        Task<SceneObject> first = Popups.OpenAsync(load);
        Assert.False(Stage.Root.Input.Touch.Active);
        Stage.Finish(first);

        Assert.True(Popups.OpenAsync(load).IsCompletedSuccessfully);
        Assert.Equal(2, Popups.Frames.Count(frame => frame.Panel.SceneObject.ActiveInHierarchy));
    }

    [Fact]
    public void A_panel_that_is_leaving_is_not_found()
    {
        SceneObject popup = Open();
        Assert.Same(popup, Popups.FindByName("SampleThirdPopup"));
        Assert.Same(popup.Get<CuePlayer>(), Popups.FirstOrDefault<CuePlayer>());

        popup.ExitNearest();
        Assert.Null(Popups.FindByName("SampleThirdPopup"));
        Assert.Null(Popups.FirstOrDefault<CuePlayer>());
    }

    [Fact]
    public void The_back_key_waits_for_an_exit_hold_and_for_a_panel_that_is_leaving()
    {
        (PanelFrame lower, PanelFrame upper) = (FrameOf(Open()), FrameOf(Open()));
        using (upper.HoldExit()) Stage.Tap(Key.Escape);
        Assert.False(upper.IsExiting);

        Stage.Tap(Key.Escape);
        Stage.Tap(Key.Escape);
        Assert.Equal((false, true), (lower.IsExiting, upper.IsExiting));

        Stage.Pass(0.3);
        Stage.Tap(Key.Escape);
        Assert.True(lower.IsExiting);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(10, true)]
    public void A_tap_beside_a_popup_closes_it_but_not_in_its_first_moment(int frames, bool closes)
    {
        PanelFrame frame = FrameOf(Stage.Finish(Popups.OpenAsync(Popup)));
        Stage.Step(frames);
        Stage.Click(new Vector2(270, 40));

        Assert.Equal(closes, frame.IsExiting);
    }

    [Fact]
    public void Holds_of_an_earlier_tenancy_do_nothing()
    {
        SceneObject first = Open();
        PanelFrame frame = FrameOf(first);
        IDisposable[] stale = [frame.HoldDim(immediate: false), frame.HoldExit()];
        first.ExitNearest();
        Stage.Pass(0.5);

        Assert.Same(frame, FrameOf(Open()));
        using var kept = frame.HoldExit();
        foreach (IDisposable hold in stale) hold.Dispose();
        Stage.Tap(Key.Escape);
        Stage.Pass(0.5);

        Assert.Equal(0.62f, BoxDims.Over(), 0.01f);
    }

    [Fact]
    public void A_failed_walk_says_which_panels_stood_open()
    {
        Open();
        Open().ExitNearest();

        Assert.Contains("Panels open: SampleThirdPopup; SampleThirdPopup (leaving).", Walk.DescribeGame());
    }
}
