using System.Runtime.InteropServices;

namespace Lanternloft.UI;

/// <summary>
/// Keeps soft edges one pixel wide while graphics are scaled. In motion a mesh is renewed in coarse steps, which the eye
/// cannot follow, and once more when its scale has come to rest.
/// </summary>
static class FeatherWatch
{
    const float DriftInMotion = 0.4f;
    const float DriftAtRest = 0.02f;

    static readonly Dictionary<UIGraphic, (PixelScale Built, float LastSeen)> _watched = [];

    public static void Watch(UIGraphic graphic, PixelScale built) => _watched[graphic] = (built, built.Pixels);

    public static void Forget(UIGraphic graphic) => _watched.Remove(graphic);

    public static void RenewDrifted()
    {
        using var _ = ListPool<UIGraphic>.Rent(out List<UIGraphic> drifted);
        foreach (UIGraphic graphic in _watched.Keys)
        {
            if (graphic.Renderer.Culled) continue;

            ref var entry = ref CollectionsMarshal.GetValueRefOrNullRef(_watched, graphic);
            float pixels = CanvasUtils.PixelsPerUnit(graphic, graphic.Node);
            bool isAtRest = MathF.Abs(pixels - entry.LastSeen) <= 1e-5f * pixels;
            if (entry.Built.Differs(pixels, isAtRest ? DriftAtRest : DriftInMotion)) drifted.Add(graphic);
            entry.LastSeen = pixels;
        }

        foreach (UIGraphic graphic in drifted) UIRebuildQueue.Guard(graphic, static each => each.SetVerticesDirty());
    }
}
