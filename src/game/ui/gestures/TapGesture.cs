namespace Lanternloft.UI;

/// <summary>One pointer pressed and let go on the world. How far it may move is up to the scroll, which makes it fail.</summary>
public sealed class TapGesture : IGestureMechanic
{
    Vector2 _releasePosition;

    /// <summary>With the place of the release, in window pixels.</summary>
    public event Action<Vector2>? Tapped;

    bool IGestureMechanic.Accepts(Pointer pointer) => pointer is { PressedWorld: true, IsReturned: false };

    bool IGestureMechanic.KeepsReleaseOverCanvas => false;

    GestureState? IGestureMechanic.OnPressed(GestureState state, List<Pointer> pointers) =>
        pointers.Count > 1 ? GestureState.Failed : state == GestureState.Idle ? GestureState.Possible : null;

    GestureState? IGestureMechanic.OnUpdated(GestureState state, List<Pointer> pointers) => null;

    GestureState? IGestureMechanic.OnReleased(GestureState state, List<Pointer> pointers, Vector2? releasePosition)
    {
        if (pointers.Count > 0) return null;
        if (releasePosition is not { } position) return GestureState.Failed;

        _releasePosition = position;
        return GestureState.Ended;
    }

    void IGestureMechanic.OnStateChanged(GestureState state)
    {
        if (state == GestureState.Ended) Tapped.InvokeEach(_releasePosition);
    }
}
