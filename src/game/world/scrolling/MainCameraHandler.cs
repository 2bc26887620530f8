using Lanternloft.HUD;

namespace Lanternloft.World;

/// <summary>
/// The home's own camera: whenever it is back in charge, it eases to the full width and lets the player scroll.
/// </summary>
public sealed class MainCameraHandler(
    Camera camera, Func<int> storeys, ScrollWatcher scrollWatcher, CameraScrollLock scrollLock, Hud hud) : ICameraHandler
{
    readonly MainTweenCameraHandler _tweenCameraHandler = new(camera);
    readonly MainScrollCameraHandler _scrollCameraHandler = new(camera, storeys, scrollWatcher, scrollLock, hud);
    bool _isControlledByTween;

    void ICameraHandler.OnEnable(Camera _)
    {
        _tweenCameraHandler.Reset();
        HandOverWhenHome();
    }

    void ICameraHandler.OnDisable()
    {
        if (!_isControlledByTween) _scrollCameraHandler.OnDisable();
    }

    void ICameraHandler.Update(float dt)
    {
        if (_isControlledByTween)
        {
            _tweenCameraHandler.Update(dt);
            HandOverWhenHome();
        }
        else if (scrollLock.IsLocked) _scrollCameraHandler.Stand();
        else _scrollCameraHandler.Update(dt);
    }

    float ICameraHandler.RestingY(float y) => Headroom.Make(y, camera.CalcRefOrthoSize(), storeys());

    void HandOverWhenHome()
    {
        _isControlledByTween = !_tweenCameraHandler.IsDone;
        if (!_isControlledByTween) _scrollCameraHandler.OnEnable();
    }
}
