namespace Lanternloft.UI;

/// <summary>One finger, or the mouse, from its press to its release. The record is reused afterwards: do not keep it.</summary>
public class UIPointerData
{
    /// <summary>Tells apart the pointers that are down at the same time.</summary>
    public int pointerId { get; internal set; }

    /// <summary>In window pixels.</summary>
    public Vector2 position { get; internal set; }

    /// <summary>The movement since the last frame, in window pixels.</summary>
    public Vector2 delta { get; internal set; }

    public UIRaycastHit currentRaycast { get; internal set; }
    public UIRaycastHit pressRaycast { get; internal set; }
    public Camera? eventCamera { get; internal set; }

    public SceneObject? pressTarget { get; internal set; }
    public SceneObject? clickTarget { get; internal set; }
    public SceneObject? dragTarget { get; internal set; }

    /// <summary>A handler of the press clears it to hear of the very first movement.</summary>
    public bool useDragThreshold { get; set; }

    public bool dragging { get; internal set; }

    /// <summary>The press was taken away, as by a loss of focus, and not let go by the player.</summary>
    public bool cancelled { get; internal set; }

    /// <summary>The pointer's place in the units of a rectangle.</summary>
    public bool ResolveLPos(RectNode rect, out Vector2 local) => rect.TryToLocal(position, eventCamera, out local);

    /// <summary>The place of the press in the units of a rectangle.</summary>
    public bool ResolvePressLPos(RectNode rect, out Vector2 local) =>
        rect.TryToLocal(pressRaycast.screenPosition, eventCamera, out local);
}
