using Lanternloft.App;
using Lanternloft.Devtools;
using Lanternloft.Features;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.Tests.Ads;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class TitleTests
{
    [Fact]
    public void The_title_waits_for_a_tap_and_then_hands_its_roof_to_the_home()
    {
        using var stage = new TitleStage();
        using var spy = new AnalyticsSpy();
        stage.UntilReady();
        Node roof = Scenes.Find<RoofCatSeats>()!.Node;
        stage.Pass(4);
        Assert.False(stage.Boot.IsCompleted);

        float height = roof.Position.Y;
        stage.Click(new Vector2(100, 400));
        stage.Click(new Vector2(100, 400));
        DiContainer home = stage.Finish(stage.Boot).Container!;
        Assert.True(roof.IsWithin(home.Resolve<TowerActor>().SkinRoof));
        Assert.Equal(height, roof.Position.Y, 0.001f);

        stage.Pass(1.3);
        Assert.Null(Scenes.Find<TitleUI>());
        Assert.Contains("CC=1, N2_NL=0, N2_HL=0, MC=0, G=0", Assert.Single(spy.Starting("TowerScene_LoadEnded")));
    }

    [Fact]
    public void An_early_tap_is_remembered()
    {
        using var stage = new TitleStage();
        stage.StepUntil(() => Scenes.Find<TitleUI>() is not null);
        stage.Step(2);
        stage.Click(new Vector2(100, 400));
        Assert.False(Scenes.Find<TitleUI>()!.Ready);

        stage.Finish(stage.Boot);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 3)]
    public void An_unattended_run_starts_at_once_and_a_connected_player_after_three_seconds(bool unattended, double seconds)
    {
        using var stage = new TitleStage(unattended, connected: true);
        stage.UntilReady();
        double ready = Clocks.Now;
        stage.StepUntil(() => !Scenes.Find<TitleUI>()!.StartButton.IsInteractableSelf());

        Assert.Equal(seconds, Clocks.Now - ready, 0.05);
        stage.Finish(stage.Boot);
    }

    [Fact]
    public void The_roof_stays_on_the_lower_edge_of_a_window_that_changes()
    {
        using var stage = new TitleStage();
        stage.UntilReady();
        stage.Resize(1280, 720);
        stage.Step(3);

        Camera camera = WorldCamera.Instance!.Camera;
        Assert.Equal(12, camera.OrthographicSize, 0.05f);
        Assert.Equal(-12.3f, camera.Node.Last().LocalPosition.Y, 0.05f);
    }

    [Fact]
    public void Analytics_that_fail_keep_nobody_out()
    {
        using var log = new LogCapture();
        using var stage = new TitleStage(unattended: true);
        using var spy = new AnalyticsSpy { Start = Task.FromException<bool>(new IOException("No disk.")) };
        stage.Finish(stage.Boot);

        log.AssertOnly("No disk.");
    }

    [Theory]
    [InlineData("TitleUI")]
    [InlineData("TowerDayRoofSet")]
    [InlineData("HomeWorld")]
    public void A_title_or_home_that_cannot_be_loaded_fails_the_boot(string asset)
    {
        using var log = new LogCapture();
        using var mended = new Undo(() => AssetOp.Fault = null);
        AssetOp.Fault = name => name == asset ? new InvalidDataException("Torn.") : null;
        using var stage = new TitleStage(unattended: true);
        stage.StepUntil(() => stage.Boot.IsCompleted);

        Assert.Equal("Torn.", stage.Boot.Exception?.InnerException?.Message);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(15)]
    [InlineData(90)]
    public void A_teardown_cancels_the_title_and_leaves_nothing_of_it(int frames)
    {
        using var stage = new TitleStage();
        stage.Step(frames);
        stage.Finish(Launch.TeardownAsync());
        stage.Step(3);

        Assert.True(stage.Boot.IsCanceled);
        Assert.Null(Scenes.Find<TitleUI>());
        Assert.Null(Scenes.Find<RoofCatSeats>());
    }

    [Theory]
    [InlineData(null, false, false)]
    [InlineData("someone", true, false)]
    [InlineData("someone", false, true)]
    public void The_cloud_button_is_only_for_who_can_sign_in_and_has_not(string? socialId, bool connected, bool isShown)
    {
        using var stage = new TitleStage(connected: connected, socialId: socialId);
        stage.UntilReady();

        Assert.Equal(isShown, Scenes.Find<SyncProgressButton>()!.Node[0].IsGOActiveSelf());
    }

    [Theory]
    [InlineData(true, "again later")]
    [InlineData(false, "reach the internet")]
    public void A_sign_in_that_finds_nothing_says_so_and_does_not_start_the_game(bool isOnline, string told)
    {
        using var stage = new TitleStage(socialId: "someone");
        EngineHost.Options = EngineHost.Options with { Network = new ScriptedNetwork { IsReachable = isOnline } };
        stage.UntilReady();
        stage.Click(Scenes.Find<SyncProgressButton>()!.Node[0]);
        stage.StepUntil(() => WalkTarget.WhyNothingReads(told) is null);

        Assert.False(stage.Boot.IsCompleted);
    }

    /// <summary>A boot on the title's route that has just begun.</summary>
    sealed class TitleStage : UIStage
    {
        public TitleStage(bool unattended = false, bool connected = false, string? socialId = null) : base((540, 960))
        {
            Session.IsWatched = false;
            var prefs = new TransientPref();
            var identity = new IdentityStore(prefs, new TransientSaveSlot(), new DeviceSecret(), socialId);
            if (connected) identity.Mids.Set((Mid)7);
            Boot = Launch.BootAsync(new LaunchEnv(prefs, identity, transient: unattended), LaunchRoute.Title);
        }

        public Task<SceneContext> Boot { get; }

        public void UntilReady() => StepUntil(() => Scenes.Find<TitleUI>() is { Ready: true });

        public override void Dispose()
        {
            new LaunchScopes().Dispose();
            base.Dispose();
        }
    }
}
