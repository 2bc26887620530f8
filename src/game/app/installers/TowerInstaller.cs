using Lanternloft.Dialogues;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>The services of the tower itself: its cats, its furniture, and the taps on them.</summary>
public static class TowerInstaller
{
    public static void InstallBindings(InstallScheme scheme, HomeWorld world)
    {
        var visibles = new HomeVisibles(world.WorldCanvas.SceneObject, world.Tower.SceneObject, world.Lobby.SceneObject);
        scheme.Bind<HomeVisibilityList>(arguments: new(visibles), disposable: true);
        scheme.Bind<WorldTapMgr>(disposable: true);
        scheme.Bind<LobbyDepth>(arguments: new(new LobbySlot(world.Lobby)), disposable: true);
        scheme.Bind<TowerDim>(disposable: true, tickable: true);

        scheme.Bind<BoxStuffOutlineManager>(disposable: true);
        scheme.Bind<BoxStuffTapResolver>();
        scheme.BindProvider<IWorldTapFallback>(di => di.Resolve<BoxStuffTapResolver>());
        scheme.Bind<BoxCoverMgr>(tickable: true);

        scheme.Bind<ICommandExecutor, CatCommandExecutor>(ScenarioPlayer.CatActorCommandExecutorId);
        scheme.Bind<CatActorHideFlag>(disposable: true);
        scheme.Bind<ICatFramer, TowerCatFramer>();
    }
}
