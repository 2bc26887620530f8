namespace Lanternloft.Engine;

/// <summary>Collects what components must hear of a step of their clips, and tells them when it is disposed of.</summary>
sealed class ClipNews : IDisposable
{
    readonly HashSet<Component> _written = [];
    readonly List<(ClipEvent Event, SceneObject Owner)> _events = [];

    public static ClipNews Take() => Spares<ClipNews>.Take() ?? new();

    public void NoteWritten(Component component)
    {
        // A sleeping component reads its fields when it wakes.
        if (component is not Node && component.IsAwake) _written.Add(component);
    }

    public void NoteEvent(ClipEvent happening, SceneObject owner) => _events.Add((happening, owner));

    public void Dispose()
    {
        foreach (Component component in _written) component.Send(Callback.Animated);
        foreach (var (happening, owner) in _events)
            if (owner.IsAlive()) happening.Raise(owner);

        _written.Clear();
        _events.Clear();
        Spares<ClipNews>.Keep(this);
    }
}
