namespace Lanternloft.UI;

/// <summary>Answers which graphic lies under a point of the window: of those that pointers can hit, the one drawn last.</summary>
public static class QuickRaycast
{
    static readonly HashSet<UIGraphic> _targets = [];

    public static UIRaycastHit Raycast(Vector2 screenPosition)
    {
        UIGraphic? top = null;
        foreach (UIGraphic graphic in _targets)
        {
            if (IsHit(graphic, screenPosition) && (top is null || DrawOrder(graphic).CompareTo(DrawOrder(top)) > 0))
                top = graphic;
        }
        return new UIRaycastHit(top, screenPosition);
    }

    internal static void SetTarget(UIGraphic graphic, bool isTarget)
    {
        if (isTarget) _targets.Add(graphic);
        else _targets.Remove(graphic);
    }

    static bool IsHit(UIGraphic graphic, Vector2 point) =>
        graphic is { canvas.Camera: { } camera, Rect: { } rect }
        && graphic.Renderer is { Culled: false, Depth: >= 0 }
        && camera.PixelRect.Contains(point)
        && rect.Contains(point, camera, graphic.raycastInset)
        && RaycastUtils.IsEligibleForRaycast(rect, point, camera);

    static (float Camera, int Layer, int Order, int Depth) DrawOrder(UIGraphic graphic)
    {
        Canvas canvas = graphic.canvas!;
        return (canvas.Camera!.Depth, SortingLayers.ValueOf(canvas.SortingLayer), canvas.SortingOrder, graphic.Renderer.Depth);
    }
}
