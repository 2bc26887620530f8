namespace Lanternloft.Engine;

/// <summary>A shape in the world that <see cref="Colliders.At"/> finds. It follows its node's place, turn and scale.</summary>
public abstract class Collider2D : Component
{
    [TemplateField] public Vector2 Offset { get; set; }

    public bool Contains(Vector2 worldPoint) => Node.WorldScale is { X: not 0, Y: not 0 }
        && Covers(Node.ToLocal(new Vector3(worldPoint, Node.Position.Z)).AsVector2() - Offset);

    protected abstract bool Covers(Vector2 fromCenter);

    protected override void OnEnable() => Colliders.Running.Add(this);

    protected override void OnDisable() => Colliders.Running.Remove(this);
}

public sealed class BoxCollider2D : Collider2D
{
    [TemplateField] public Vector2 Size { get; set; } = Vector2.One;

    protected override bool Covers(Vector2 fromCenter) => Vector2.LessThanOrEqualAll(Vector2.Abs(fromCenter), Size / 2);
}

public sealed class CircleCollider2D : Collider2D
{
    [TemplateField] public float Radius { get; set; } = 0.5f;

    protected override bool Covers(Vector2 fromCenter) => fromCenter.Length() <= Radius;
}
