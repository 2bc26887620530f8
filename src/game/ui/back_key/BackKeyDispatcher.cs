namespace Lanternloft.UI;

/// <summary>Offers Escape and the mouse's back button to a stack of receivers, from the top down, until one takes it.</summary>
public sealed class BackKeyDispatcher(BackKeyLock backKeyLock) : ITickable
{
    readonly List<IBackKeyReceiver> _receivers = [];
    bool _isDispatching;

    public BackKeyLock Lock => backKeyLock;

    /// <summary>A receiver that is in the stack already moves to the top.</summary>
    public void Push(IBackKeyReceiver receiver)
    {
        _receivers.Remove(receiver);
        _receivers.Add(receiver);
    }

    /// <summary>Puts a receiver at the bottom, where it hears only what nobody else wanted.</summary>
    public void AddLast(IBackKeyReceiver receiver) => _receivers.Insert(0, receiver);

    public void Remove(IBackKeyReceiver receiver) => _receivers.Remove(receiver);

    public bool CheckBlocked() => Lock.IsLocked;

    public bool IsTop(IBackKeyReceiver? receiver) => _receivers is [.., var top] && top == receiver;

    public void Tick()
    {
        if (RawInput.BackPressed && !CheckBlocked()) PropagateInput();
    }

    public void PropagateInput()
    {
        if (_isDispatching)
        {
            L.E("Already invoking back key.");
            return;
        }

        Trace.Event(TraceEvent.BackKey);
        _isDispatching = true;
        try
        {
            // A copy, since receivers come and go while they answer.
            IBackKeyReceiver[] stack = [.. _receivers];
            for (int i = stack.Length - 1; i >= 0; i--)
                if (stack[i].InvokeByInput()) return;
        }
        finally
        {
            _isDispatching = false;
        }
    }
}
