using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Takes the world map away behind a veil: its own, or one that is down already, as before a puzzle.</summary>
public sealed partial class LanternWorldExit : Component, IExitHandler_Async, IExitObserver
{
    [Inject] ScreenTransition _screenTransition;
    [Inject] InputLock _inputLock;
    [Inject] Hud _hud;

    IDisposable? _hudDown;

    public float ExitSec => 0;

    // The home's keys would come back as soon as the exit begins, in front of the map.
    public void Before(SceneObject target) => _hudDown ??= _hud.HideHome();

    public async Task DoExitAsync(SceneObject target)
    {
        using Hold locked = _inputLock.Lock();
        using IDisposable? hudDown = _hudDown;
        using IDisposable? veil = _screenTransition.IsEnterState() ? null : await _screenTransition.EnterAsync();
        if (!target.IsDoomed) Obj.DeactivateAndDestroy(target);
    }
}
