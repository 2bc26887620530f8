namespace Lanternloft.Foundation;

/// <summary>Shows the child whose index is the state. After the first time it touches only that child and the last one.</summary>
public sealed class StateElement_Children_Active : StateElement
{
    int? _lastState;

    public override void SetState(int state)
    {
        if (_lastState == state) return;

        // Looked up first, so that a state without a child changes nothing.
        Node shown = Node[state];
        if (_lastState is { } last)
        {
            Node[last].SetGOActive(false);
            shown.SetGOActive(true);
        }
        else
        {
            foreach (Node child in Node) child.SetGOActive(child == shown);
        }
        _lastState = state;
    }
}
