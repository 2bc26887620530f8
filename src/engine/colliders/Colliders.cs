namespace Lanternloft.Engine;

/// <summary>Answers which thing of the world lies under a point.</summary>
public static class Colliders
{
    internal static HashSet<Collider2D> Running { get; } = [];

    /// <summary>
    /// The one nearest to the viewer: whose object is drawn last, and among equals the one with the smallest z.
    /// </summary>
    /// <param name="mask">One bit for each layer that counts.</param>
    public static Collider2D? At(Vector2 worldPoint, int mask = ~0) => Running
        .Where(collider => (mask >> collider.SceneObject.Layer & 1) != 0 && collider.Contains(worldPoint))
        .MaxBy(collider => (DrawOrder.PlaceOf(collider.Node), -collider.Node.Position.Z, collider.InstanceId));
}
