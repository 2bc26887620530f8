namespace Lanternloft.Features;

/// <summary>Where a guest sits. It lies below the picture of one design, and so comes and goes with that.</summary>
public sealed class CatAnchor : Component
{
    [TemplateField] bool _mirror;

    public bool Mirror => _mirror;

    public bool Shown => IsActive;

    /// <summary>It belongs to a design that is placed, and not only tried out.</summary>
    public bool Kept => Shown && !Spot.Previews;

    /// <summary>In the world, with its piece at rest: that may be bouncing just as a guest sits down.</summary>
    public Vector3 Position => Spot.Node.ToWorld(Node.LocalPosition);

    InteriorSpot Spot => field ??= SceneObject.GetUp<InteriorSpot>()!;
}
