namespace Lanternloft.UI;

/// <summary>Reads presses on the world as a tap or a scroll. Whichever is recognised first makes the other fail.</summary>
public sealed class GestureManager
{
    readonly TouchManager _touchManager;
    readonly Gesture[] _gestures;
    readonly List<Pointer> _consumed = [];

    internal GestureManager(TouchManager touchManager) => (_touchManager, _gestures) = (touchManager, [new(Tap), new(Scroll)]);

    public TapGesture Tap { get; } = new();

    public ScrollGesture Scroll { get; } = new();

    internal void PointerPressed(Pointer pointer)
    {
        foreach (Gesture gesture in _gestures)
            if (!Other(gesture).State.IsBeganOrChanged() && gesture.Accepts(pointer)) Apply(gesture, gesture.Press(pointer));
    }

    internal void PointerUpdated(Pointer pointer)
    {
        foreach (Gesture gesture in _gestures) Apply(gesture, gesture.Update(pointer));
    }

    internal void PointerReleased(Pointer pointer)
    {
        foreach (Gesture gesture in _gestures) Apply(gesture, gesture.Release(pointer));
    }

    internal void PointerCancelled(Pointer pointer)
    {
        foreach (Gesture gesture in _gestures) Apply(gesture, gesture.Cancel(pointer));
    }

    Gesture Other(Gesture gesture) => _gestures[gesture == _gestures[0] ? 1 : 0];

    void Apply(Gesture gesture, GestureState? proposal)
    {
        if (proposal is not { } state) return;

        bool beginsByChange = state == GestureState.Changed && gesture.State == GestureState.Possible;
        bool endsAtOnce = state == GestureState.Ended && gesture.State.IsIdleOrPossible();
        if ((state == GestureState.Began || beginsByChange || endsAtOnce) && !Recognize(gesture)) return;

        if (beginsByChange) Transition(gesture, GestureState.Began);
        Transition(gesture, state);
    }

    bool Recognize(Gesture gesture)
    {
        Gesture other = Other(gesture);
        bool isAllowed = !other.State.IsBeganOrChanged();
        if (!isAllowed) Transition(gesture, GestureState.Failed);
        else if (other.State == GestureState.Possible) Transition(other, GestureState.Failed);
        return isAllowed;
    }

    void Transition(Gesture gesture, GestureState state)
    {
        gesture.Transition(state, _consumed);
        foreach (Pointer pointer in _consumed) _touchManager.CancelPointer(pointer);
        _consumed.Clear();
    }
}
