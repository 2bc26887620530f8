namespace Lanternloft.Foundation;

/// <summary>
/// Sets part of a node's placement and keeps the rest. "L" is local and "W" world; a digit in a name is the value that its axis
/// gets, so <see cref="SetLPos0Y0"/> sets (0, y, 0).
/// </summary>
public static class TransformExtensions
{
    const float Huge = 5000;

    static readonly Vector2 _center = new(0.5f);

    public static void SetLPos0(this Node node) => node.LocalPosition = Vector3.Zero;
    public static void SetLPosX(this Node node, float x) => node.LocalPosition = node.LocalPosition.WithX(x);
    public static void SetLPosY(this Node node, float y) => node.LocalPosition = node.LocalPosition.WithY(y);
    public static void SetLPosZ(this Node node, float z) => node.LocalPosition = node.LocalPosition.WithZ(z);
    public static void SetLPosX00(this Node node, float x) => node.LocalPosition = new(x, 0, 0);
    public static void SetLPos0Y0(this Node node, float y) => node.LocalPosition = new(0, y, 0);
    public static void SetLPos00Z(this Node node, float z) => node.LocalPosition = new(0, 0, z);
    public static void SetLPosXY(this Node node, Vector2 xy) => node.LocalPosition = node.LocalPosition.WithXY(xy);
    public static void MoveLPos(this Node node, Vector2 by) => node.LocalPosition += by.To3();

    public static void SetWPosX(this Node node, float x) => node.Position = node.Position.WithX(x);
    public static void SetWPosY(this Node node, float y) => node.Position = node.Position.WithY(y);
    public static void SetWPosXY(this Node node, Vector2 xy) => node.Position = node.Position.WithXY(xy);

    public static void SetScale0(this Node node) => node.SetScaleXY1(0);
    public static void SetScale1(this Node node) => node.LocalScale = Vector3.One;
    public static void SetScale(this Node node, float all) => node.LocalScale = new(all);
    public static void SetScaleY(this Node node, float y) => node.LocalScale = node.LocalScale.WithY(y);
    public static void SetScaleXY(this Node node, float both) => node.LocalScale = node.LocalScale.WithXY(new(both));
    public static void SetScaleXY1(this Node node, float both) => node.LocalScale = new(both, both, 1);
    public static void SetScaleXY1(this Node node, float x, float y) => node.LocalScale = new(x, y, 1);
    public static void SetScaleXY1(this Node node, Vector2 xy) => node.LocalScale = xy.WithZ1();

    public static void SetRot(this Node node, float degrees) => node.LocalEuler = new(0, 0, degrees);

    public static RectNode? GetRectNode(this SceneObject owner) => owner.Rect;
    public static RectNode? GetRectNode(this Component component) => component.Rect;

    public static void SetAnchoredPosX(this RectNode rect, float x) => rect.AnchoredPosition = rect.AnchoredPosition.WithX(x);
    public static void SetAnchoredPosY(this RectNode rect, float y) => rect.AnchoredPosition = rect.AnchoredPosition.WithY(y);
    public static void SetAnchoredPos0Y(this RectNode rect, float y) => rect.AnchoredPosition = new(0, y);
    public static void SetSizeDeltaX(this RectNode rect, float x) => rect.SizeDelta = rect.SizeDelta.WithX(x);
    public static void SetSizeDeltaY(this RectNode rect, float y) => rect.SizeDelta = rect.SizeDelta.WithY(y);
    public static void SetPivotCenter(this RectNode rect) => rect.Pivot = _center;

    public static void SetAnchorMinX(this RectNode rect, float x) => rect.AnchorMin = rect.AnchorMin.WithX(x);
    public static void SetAnchorMaxX(this RectNode rect, float x) => rect.AnchorMax = rect.AnchorMax.WithX(x);
    public static void SetAnchorMaxX1(this RectNode rect, float x) => rect.AnchorMax = new(x, 1);
    public static void SetAnchorBoth(this RectNode rect, Vector2 point) => rect.AnchorMin = rect.AnchorMax = point;
    public static void SetAnchorStretch(this RectNode rect) => (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);

    public static void SetAnchorYBoth(this RectNode rect, float y) =>
        (rect.AnchorMin, rect.AnchorMax) = (rect.AnchorMin.WithY(y), rect.AnchorMax.WithY(y));

    /// <summary>As large as its parent. Unlike <see cref="RectNode.Stretch"/> it keeps the anchored position.</summary>
    public static void Expand(this RectNode rect)
    {
        rect.SetAnchorStretch();
        rect.SizeDelta = Vector2.Zero;
    }

    /// <summary>Centred, and larger than any screen.</summary>
    public static void SetSizeDeltaHuge(this RectNode rect)
    {
        rect.SetAnchorBoth(_center);
        (rect.Pivot, rect.AnchoredPosition, rect.SizeDelta) = (_center, Vector2.Zero, new(Huge));
    }

    /// <summary>A band along the bottom edge of its parent.</summary>
    public static void StretchAtBottom(this RectNode rect, float height)
    {
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.UnitX);
        (rect.Pivot, rect.AnchoredPosition, rect.SizeDelta) = (new(0.5f, 0), Vector2.Zero, new(0, height));
    }

    /// <summary>The upright rectangle around its corners in the world.</summary>
    public static RectF WorldRect(this RectNode rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return corners.Encapsulate2D();
    }
}
