using Lanternloft.App;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Tests.App;

[Collection(typeof(SharedState))]
public sealed class HomeKeeperTests
{
    [Fact]
    public void A_new_home_serves_the_new_player_and_frees_what_the_old_one_held()
    {
        using var stage = new HomeStage();
        stage.Get<InputLock>().Lock();
        CancellationToken oldHome = stage.Get<ScopeCancellation>().Token;
        var other = UserData.Newb(Chrono.Now());

        stage.Scopes.OpenHome(other);

        Assert.True(oldHome.IsCancellationRequested);
        Assert.False(stage.Get<BackKeyLock>().IsLocked);
        Assert.Same(other.Wallet, stage.Get<Wallet>());
        Assert.NotNull(stage.Get<QuestManager>());
    }

    [Fact]
    public void Of_two_builds_that_overlap_only_the_newer_raises_a_home()
    {
        using var stage = HomeStage.WithTower();

        Task<SceneContext> older = Build(stage), newer = Build(stage);

        Assert.Same(stage.Finish(newer), Assert.Single(SceneContextRegistry.List));
        Assert.ThrowsAny<OperationCanceledException>(() => stage.Finish(older));
    }

    [Fact]
    public void A_teardown_ends_a_build_and_leaves_no_scope()
    {
        using var stage = HomeStage.WithTower();
        Task<SceneContext> build = Build(stage);

        stage.Finish(Launch.TeardownAsync());

        Assert.True(build.IsCanceled);
        Assert.False(SceneContextRegistry.Any() || ProjectContext.IsInitialized());
    }

    [Fact]
    public void A_build_that_fails_takes_down_what_it_has_raised()
    {
        using var stage = HomeStage.WithTower();
        var scheme = new InstallScheme();
        scheme.BindProvider<ISaveSlot>(_ => throw new IOException("No governor today."));

        Task<SceneContext> build = Build(stage, scheme.Build(stage.Scopes.App, out _));

        Assert.Contains("No governor today.", Assert.ThrowsAny<Exception>(() => stage.Finish(build)).ToString());
        Assert.False(SceneContextRegistry.Any());
        Assert.Null(GlobalStage.Get().SceneObject.GetDown<HomeWorld>(Search.Any));
        Assert.NotNull(stage.Finish(Build(stage)).Container);
    }

    static Task<SceneContext> Build(HomeStage stage, DiContainer? parent = null)
    {
        DiContainer app = stage.Scopes.App;
        return app.Resolve<HomeKeeper>().BuildAsync(parent ?? app, Launch.UserStateForLaunch(app, stage.Player), precursor: null);
    }
}
