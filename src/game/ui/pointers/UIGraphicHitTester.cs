namespace Lanternloft.UI;

/// <summary>Finds the graphic of the canvas beside it that lies under a point. Disable it to let pointers through.</summary>
public sealed class UIGraphicHitTester : Component
{
    ElementRenderer _renderer = null!;

    /// <summary>It is hit itself, at every point.</summary>
    [TemplateField] public bool swallowsAll { get; set; }

    /// <summary><see cref="QuickRaycast.RaycastBelow"/> looks through it.</summary>
    [TemplateField] public bool onlyBlocks { get; set; }

    public Canvas canvas => field ??= SceneObject.Get<Canvas>()
        ?? throw new InvalidOperationException($"'{Name}' has a UIGraphicHitTester, but no Canvas for it to search.");

    public Camera? eventCamera => canvas.Camera;

    /// <summary>Where its canvas begins in the draw order.</summary>
    internal int RendererDepth => _renderer.Depth;

    /// <param name="depth">The place of the hit in the draw order.</param>
    public RaycastOutcome Raycast(Vector2 screenPosition, out UIRaycastHit hit, out int depth)
    {
        (hit, depth) = swallowsAll ? (new UIRaycastHit(this, screenPosition), RendererDepth) : (default, -1);
        if (swallowsAll) return RaycastOutcome.Hit;

        if (eventCamera is not { } camera || !camera.PixelRect.Contains(screenPosition)) return RaycastOutcome.Miss;
        if (!RaycastableRegistry.TryGetForCanvas(canvas, out HashSet<UIGraphic>? graphics)) return RaycastOutcome.Miss;

        foreach (UIGraphic graphic in graphics)
        {
            if (graphic.IsDestroyed)
            {
                L.E("Found a null Graphic in its list during a raycast.", this);
                graphics.Remove(graphic);
                continue;
            }

            int own = graphic.Renderer.Depth;
            if (graphic.Renderer.Culled || (own >= 0 && own <= depth) || !IsHit(graphic, screenPosition, camera)) continue;

            (hit, depth) = (own < 0 ? default : new UIRaycastHit(graphic, screenPosition), own);
            if (own < 0) return RaycastOutcome.Abort;
        }
        return depth < 0 ? RaycastOutcome.Miss : RaycastOutcome.Hit;
    }

    /// <summary>Whether something that pointers can hit reaches into that area of the world.</summary>
    public bool HasTargetIn(RectF area)
    {
        if (!RaycastableRegistry.TryGetForCanvas(canvas, out HashSet<UIGraphic>? graphics)) return false;

        foreach (UIGraphic graphic in graphics)
            if (graphic.Rect is { } rect && rect.WorldRect().Overlaps(area)) return true;
        return false;
    }

    protected override void OnEnable()
    {
        // It draws nothing; the renderer is only there to be given a depth.
        _renderer = canvas.SceneObject.Get<ElementRenderer>() ?? SceneObject.Add<ElementRenderer>();
        QuickRaycast.AddRaycaster(this);
    }

    protected override void OnDisable() => QuickRaycast.RemoveRaycaster(this);

    static bool IsHit(UIGraphic graphic, Vector2 point, Camera camera) => graphic.Rect is { } rect
        && rect.Contains(point, camera, graphic.raycastInset) && RaycastUtils.IsEligibleForRaycast(rect, point, camera);
}
