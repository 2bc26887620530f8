namespace Lanternloft.UI;

public enum RaycastOutcome : byte
{
    Hit,
    Miss,

    /// <summary>Something is there that no frame has drawn yet. It is no target, but hides what is below.</summary>
    Abort,
}

/// <param name="collider">What was hit: a graphic, a hit tester or something of the world. None for a miss.</param>
public readonly record struct UIRaycastHit(Component? collider, Vector2 screenPosition)
{
    public SceneObject? target => collider.IsAlive() ? collider.SceneObject : null;

    /// <summary>Whether the world can be scrolled from there.</summary>
    public bool LetsScroll => collider is null or UIHitArea { TakesOnlyTaps: true };
}
