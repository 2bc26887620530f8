namespace Lanternloft.UI;

/// <param name="collider">The graphic that was hit; none for a miss.</param>
public readonly record struct UIRaycastHit(UIGraphic? collider, Vector2 screenPosition)
{
    public SceneObject? target => collider.IsAlive() ? collider.SceneObject : null;
}
