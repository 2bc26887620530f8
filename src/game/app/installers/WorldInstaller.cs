using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>The camera on the world, and the ways in and out of the home.</summary>
public static class WorldInstaller
{
    public static void BindAppServices(InstallScheme scheme)
    {
        scheme.BindProvider(_ => WorldCamera.Raise(), disposable: true);
        scheme.BindProvider(di => di.Resolve<WorldCamera>().Camera, CameraIds.World);
        scheme.Bind<Cameras>();
        scheme.Bind<WorldCameraDisable>();
        scheme.Bind<ScreenTransition>(disposable: true);
        scheme.Bind<LetterboxEnvironments>(disposable: true);
    }

    public static void BindHomeServices(InstallScheme scheme)
    {
        var updateLock = new CameraUpdateLock();
        scheme.Bind(updateLock);
        scheme.Bind(new CameraScrollLock(updateLock));
        scheme.Bind<Cameraman>(disposable: true, tickable: true);
        scheme.Bind<CameraPosResolver>();
        scheme.Bind<CameraTargetResolver>();

        scheme.Bind<HomeReloader>(disposable: true);
        scheme.BindProvider(HomeEnterProvider.CreateHolder);
        scheme.Bind<HomeGateway>(disposable: true);
        scheme.Bind<HomeVeilReactor>(disposable: true);
        scheme.Bind(new HomeExitOwnership());

        scheme.Bind<HomeVisibilitySwitch>(disposable: true);
        scheme.Bind<IHomeGatewayDelegate, HomeGatewayDelegate>();

        scheme.Bind(new CatAnchorShuffleFlag());
        scheme.Bind<PointerGuider>(disposable: true);
        scheme.Bind<DivineMessagePlayer>();
    }
}
