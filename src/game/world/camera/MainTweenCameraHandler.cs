namespace Lanternloft.World;

/// <summary>Eases the camera back to the tower's middle and full width, at the height where it is.</summary>
public sealed class MainTweenCameraHandler(Camera camera)
{
    const float Tolerance = 1e-4f;
    const float ShortestSec = 0.3f, SecPerZoom = 0.4f;

    static readonly CameraFraming _home = new(X: 0, Size: CameraSize.Home);

    CameraEase _ease;

    public bool IsDone => _ease.IsDone;

    /// <summary>How long a zoom takes, in or out.</summary>
    public static float ZoomSec(float fromOrthoSize, float toOrthoSize) =>
        MathF.Max(ShortestSec, SecPerZoom * MathF.Abs(MathF.Log(fromOrthoSize / toOrthoSize)));

    public void Reset()
    {
        float size = camera.OrthographicSize, homeSize = camera.CalcRefOrthoSize();
        bool isHome = MathF.Abs(camera.Node.Position.X) < Tolerance && MathF.Abs(size - homeSize) < Tolerance;
        _ease.Start(camera, CameraMove.Return, isHome ? 0 : ZoomSec(size, homeSize), _home.Resolve(camera));
    }

    public void Update(float dt) => _ease.Update(camera, dt, _home.Resolve(camera));
}
