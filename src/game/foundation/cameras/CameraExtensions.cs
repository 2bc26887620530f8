namespace Lanternloft.Foundation;

public static class CameraExtensions
{
    const float RefOrthoWidth = 9;

    /// <summary>The orthographic size at which half of the content box is that many world units wide.</summary>
    public static float OrthoSizeToBe(float orthoWidth, float aspect) => orthoWidth / MathF.Min(aspect, GameWindow.WidestAspect);

    /// <inheritdoc cref="OrthoSizeToBe"/>
    public static float CalcOrthoSizeToBe(this Camera camera, float orthoWidth) => OrthoSizeToBe(orthoWidth, camera.Aspect);

    /// <summary>The size of the world camera when it is not zoomed.</summary>
    public static float CalcRefOrthoSize(this Camera camera) => camera.CalcOrthoSizeToBe(RefOrthoWidth);

    /// <summary>The point that this camera shows at the place of its viewport where the other shows the given one.</summary>
    public static Vector2 WorldToWorldPoint2(this Camera camera, Camera source, Vector2 point) =>
        camera.ViewportToWorld(source.WorldToViewport(point.To3())).XY();

    public static bool ScreenToLocalPoint(this Camera camera, RectNode rect, Vector2 screenPoint, out Vector2 localPoint) =>
        rect.TryToLocal(screenPoint, camera, out localPoint);
}
