namespace Lanternloft.Foundation;

/// <summary>Keeps its object where another one is in the world. A difference in depth alone does not move it.</summary>
public sealed class PositionTracker : Component
{
    [TemplateField] Node? _reference;

    public static PositionTracker Track(SceneObject follower, Node reference) =>
        follower.Add<PositionTracker>(tracker => tracker._reference = reference);

    protected override void OnLateUpdate()
    {
        if (_reference.IsAlive() && !Node.Position.EEq2D(_reference.Position)) Node.Position = _reference.Position;
    }
}
