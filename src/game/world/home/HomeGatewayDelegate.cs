namespace Lanternloft.World;

/// <summary>Hides the world when the home is left, and shows it at the right height when it is entered.</summary>
public sealed class HomeGatewayDelegate(
    HomeVisibilitySwitch visibilitySwitch,
    CameraTargetResolver cameraTargetResolver,
    CameraPosResolver cameraPosResolver,
    Cameraman cameraman) : IHomeGatewayDelegate
{
    Hold? _hidden;

    public void BeforeExit() => _hidden ??= visibilitySwitch.Hide();

    public void BeforeEnter(IHomeEnter enter)
    {
        _hidden?.Dispose();
        _hidden = null;

        if (enter is not IHomeEnter_FocusTargetMixIn focused || !focused.ResolveFocusTarget(out CameraTarget target))
            target = cameraTargetResolver.Resolve();
        cameraman.Camera.Node.SetWPosY(cameraman.HomeY(cameraPosResolver.ResolveY(target)));
    }
}
