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
}
