namespace Lanternloft.Foundation;

/// <summary>The ids under which the two cameras are bound.</summary>
public static class CameraIds
{
    public const BindId World = (BindId)1710244481;
    public const BindId UI = (BindId)1367019254;
}

/// <summary>The camera of the tower and that of the screens.</summary>
public sealed class Cameras([Inject(CameraIds.World)] Camera world, [Inject(CameraIds.UI)] Camera ui)
{
    public Camera World => world;

    public Camera UI => ui;

    /// <summary>Where a widget must stand to appear over that point of the tower.</summary>
    public Vector2 WorldToHUD(Vector2 point) => ui.WorldToWorldPoint2(world, point);
}
