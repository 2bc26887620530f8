namespace Lanternloft.Foundation;

/// <summary>An action, or one with a state of its own, which spares the caller a closure. The default does nothing.</summary>
public readonly struct PolyCallback
{
    readonly Delegate? _callback;
    readonly object? _state;

    public PolyCallback(Action callback) => _callback = callback;

    public PolyCallback(Action<object?> callback, object? state) => (_callback, _state) = (callback, state);

    public bool Valid => _callback is not null;

    public void Invoke()
    {
        if (_callback is Action<object?> withState) withState(_state);
        else ((Action?)_callback)?.Invoke();
    }
}
