using Lanternloft.GameRules;
using Lanternloft.Trials;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.World;

[Collection(typeof(SharedState))]
public sealed class VeilTests
{
    [Theory]
    [InlineData(ScreenTransitionKind.Default, false, 720, 960)]
    [InlineData(ScreenTransitionKind.Default, true, 301, 900)]
    [InlineData(ScreenTransitionKind.Ascension, false, 301, 900)]
    [InlineData(ScreenTransitionKind.Ascension, true, 720, 960)]
    [InlineData(ScreenTransitionKind.Otherland, false, 720, 960)]
    [InlineData(ScreenTransitionKind.Otherland, true, 301, 900)]
    public void An_entered_veil_covers_every_pixel(ScreenTransitionKind kind, bool quick, int width, int height)
    {
        using var stage = new HomeStage(width: width, height: height);
        Camera behind = stage.Get<WorldCamera>().Camera;
        stage.Finish(stage.Get<ScreenTransition>().EnterAsync(new(kind, AscensionGrade.G2, quick)));
        Clocks.TimeScale = 0;
        stage.Step(2);

        behind.Background = Color.Black;
        Screenshot overBlack = stage.Look();
        behind.Background = Color.White;
        Assert.True(overBlack.Pixels.SequenceEqual(stage.Look().Pixels));
    }

    [Theory]
    [InlineData(ScreenTransitionKind.Default, ScreenTransitionKind.Default)]
    [InlineData(ScreenTransitionKind.Default, ScreenTransitionKind.Otherland)]
    [InlineData(ScreenTransitionKind.Ascension, ScreenTransitionKind.Default)]
    [InlineData(ScreenTransitionKind.Otherland, ScreenTransitionKind.Ascension)]
    public void Veils_may_be_turned_round_at_any_moment(ScreenTransitionKind first, ScreenTransitionKind second)
    {
        using var stage = new HomeStage();
        ScreenTransition veil = stage.Get<ScreenTransition>();
        foreach (int frames in new[] { 0, 1, 12, 70 })
        {
            List<Task> entrances = [];
            foreach (ScreenTransitionKind kind in new[] { first, second })
            {
                entrances.Add(veil.EnterAsync(new(kind, AscensionGrade.G1)));
                stage.Step(frames);
                Assert.False(stage.Root.Input.Touch.Active);
                veil.Exit();
                stage.Step(frames);
            }

            stage.Pass(0.8);
            Assert.All(entrances, entrance => Assert.True(entrance.IsCompletedSuccessfully));
            Assert.Empty(TakenHolds.All);
            Assert.DoesNotContain(stage.Root.TransitionRoot, view => view.SceneObject.ActiveSelf);
        }
    }

    [Fact]
    public void A_veil_that_cannot_be_had_locks_nothing() => FlowBreaker.Run(async stage =>
    {
        CancellationToken closed = stage.Get<ScopeCancellation>().Token;
        using (await stage.Get<ScreenTransition>().EnterAsync(ScreenTransitionStyle.Otherland with { Quick = true }))
            await Wait.Frame(closed);
    });

    [Fact]
    public void Nobody_lifts_the_veil_of_another()
    {
        using var log = new LogCapture();
        using var stage = new HomeStage();
        ScreenTransition transition = stage.Get<ScreenTransition>();
        IDisposable earlier = stage.Finish(transition.EnterAsync());
        transition.Exit();
        IDisposable own = stage.Finish(transition.EnterAsync()), second = stage.Finish(transition.EnterAsync());

        earlier.Dispose();
        second.Dispose();
        Assert.True(transition.IsEnterState());

        own.Dispose();
        Assert.True(transition.IsExitState());
        log.AssertOnly("already in enter state.");
    }

    [Fact]
    public void In_the_background_neither_bars_nor_filter_keep_the_picture_from_resting()
    {
        using var stage = new HomeStage(width: 320, height: 180);
        stage.Session.IsWatched = true;
        ColorBlindMode.Enabled = true;
        using var filter = new Undo(() => ColorBlindMode.Enabled = false);
        stage.Session.SetFocus(false);
        stage.Pass(0.6);
        Assert.True(FramePainter.IsResting);

        stage.Session.SetFocus(true);
        stage.Step(2);
        Assert.False(FramePainter.IsResting);
    }

    [Fact]
    public void The_bars_show_the_veil_then_the_last_declaration_then_the_tower()
    {
        using var stage = new HomeStage(width: 640, height: 360);
        (LetterboxBars bars, LetterboxEnvironments looks) = (LetterboxBars.Of(stage.Root), stage.Get<LetterboxEnvironments>());
        stage.Pass(0.4);
        Color32 day = stage.Look()[20, 20];

        stage.Finish(stage.Get<ScreenTransition>().EnterAsync());
        LetterboxEnvironments.Declaration album = looks.Declare(LetterboxLooks.Of(LetterboxScreen.Album));
        LetterboxEnvironments.Declaration shop = looks.Declare(LetterboxLooks.Of(LetterboxScreen.GiftShop));
        Assert.Equal("Screen.Transition", bars.Shown.Id);
        Assert.True(stage.Look()[20, 20].G < day.G - 80);

        stage.Get<ScreenTransition>().Exit();
        stage.Step(2);
        album.Dispose();
        album.Retarget(LetterboxLooks.Of(LetterboxScreen.MoveIn));
        Assert.Equal("Screen.GiftShop", bars.Shown.Id);

        shop.Dispose();
        Assert.Equal("TowerSkin.Day", bars.Shown.Id);
    }

    [Fact]
    public void Drifting_bars_allocate_nothing()
    {
        using var stage = new HomeStage(width: 320, height: 180);
        stage.Pass(2);

        Assert.Equal(0, Allocations.Of(() => stage.Step(30)));
    }

    [Fact]
    public void The_colour_filter_rests_until_every_suspension_has_ended()
    {
        using var stage = new HomeStage(width: 60, height: 100);
        stage.Get<WorldCamera>().Camera.Background = new Color(1, 0, 0, 1);
        ColorBlindMode.Enabled = true;
        try
        {
            using (ColorBlindFilter.Suspend())
            {
                using ColorBlindFilter.Resume twice = ColorBlindFilter.Suspend();
                twice.Dispose();
                Assert.Equal(new Color32(255, 0, 0, 255), stage.Look()[30, 50]);
            }
            Assert.Equal(new Color32(255, 42, 116, 255), stage.Look()[30, 50]);
        }
        finally
        {
            ColorBlindMode.Enabled = false;
        }
    }
}

public sealed class LetterboxInkTests
{
    [Theory]
    [InlineData(255, 215, 56, false)]
    [InlineData(200, 230, 240, false)]
    [InlineData(30, 40, 90, true)]
    public void A_derived_ink_stands_out_from_its_ground(byte r, byte g, byte b, bool isLighter)
    {
        var (ground, ink, shade) = new LetterboxLook("Test", [new(r, g, b, 255)], null, 0).BarsAt(0.5f);
        Assert.Equal(isLighter, OkLab.FromSrgb(ink).L > OkLab.FromSrgb(ground).L);
        Assert.Equal(OkLab.FromSrgb(ground).L - 0.16, OkLab.FromSrgb(shade).L, tolerance: 0.01);
    }

    [Fact]
    public void A_new_look_turns_from_the_colour_that_is_shown()
    {
        var turn = new LetterboxTurn(1);
        turn.Set([Color.Black], seen: false);
        turn.Set([Color32.White], seen: true);
        turn.Advance(LetterboxTurn.Sec / 2);
        byte halfway = turn.Shown[0].R;

        turn.Set([Color.Black], seen: true);
        turn.Advance(0.01f);
        Assert.InRange(turn.Shown[0].R, halfway - 2, halfway);
        Assert.InRange(halfway, 90, 110);
    }
}
