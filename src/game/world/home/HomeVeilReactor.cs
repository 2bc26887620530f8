using Lanternloft.HUD;

namespace Lanternloft.World;

/// <summary>Hides the home's HUD and stills the camera from when a veil starts to fall until it starts to lift.</summary>
public sealed class HomeVeilReactor : IDisposable
{
    readonly ScreenTransition _transition;
    readonly Hud _hud;
    readonly CameraUpdateLock _cameraUpdateLock;
    IDisposable? _hudDown, _cameraStill;

    public HomeVeilReactor(ScreenTransition transition, Hud hud, CameraUpdateLock cameraUpdateLock)
    {
        (_transition, _hud, _cameraUpdateLock) = (transition, hud, cameraUpdateLock);
        transition.EnterStarted += Still;
        transition.ExitStarted += Resume;
    }

    public void Dispose()
    {
        _transition.EnterStarted -= Still;
        _transition.ExitStarted -= Resume;
        _cameraStill?.Dispose();
    }

    void Still()
    {
        _hudDown ??= _hud.HideHome();
        _cameraStill ??= _cameraUpdateLock.Pause();
    }

    void Resume()
    {
        _hudDown?.Dispose();
        _cameraStill?.Dispose();
        (_hudDown, _cameraStill) = (null, null);
    }
}
