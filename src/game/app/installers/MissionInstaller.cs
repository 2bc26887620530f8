using Lanternloft.Features;
using Lanternloft.Tower;

namespace Lanternloft.App;

/// <summary>What the cats ask for and how they arrive: their bubbles, the missions, and the moving in.</summary>
public static class MissionInstaller
{
    public static void InstallBindings(InstallScheme scheme, HomeWorld world)
    {
        scheme.BindProvider<ICatBubbleObjectManager>(_ => world.CatBubbleMgr);
        scheme.Bind<ICatBubbleTapHandler, CatBubbleTapHandler>();
        scheme.Bind<CatBubbleManager>(disposable: true);
        scheme.Bind<CatThoughtDaemon>(arguments: new(world.ThoughtBubble, world.CatBubbleMgr), disposable: true);
        scheme.Bind<CatSpotlight>();
        scheme.Bind<CatIntroGate>(disposable: true);
        scheme.Bind<CatFinaleGate>(disposable: true);
        scheme.Bind<CatFinaleRunner>();

        scheme.Bind<MissionOffer>();
        scheme.Bind<MissionCelebration>();
        scheme.Bind<NextMissionLead>();
        scheme.Bind<IMissionRunner, MissionRunner>();
        scheme.Bind<IMoveInBoxTapDelegate, MoveInBoxTapDelegate>();
        scheme.Bind<INewCatFlow, NewCatFlow>();

        scheme.Bind<ChoreBootstrapDaemon>(disposable: true);
        scheme.Bind<IChoreRunner, ChoreRunner>();
    }

    public static void AddProviders(Instantiator instantiator)
    {
        instantiator.Add<MissionInfoPopupProvider>(Address.MissionInfoPopup);
        instantiator.Add<TowerLevelUpPopupProvider>(Address.TowerLevelUpPopup);
    }
}
