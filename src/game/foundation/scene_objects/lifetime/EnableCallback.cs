namespace Lanternloft.Foundation;

/// <summary>Calls back each time it is enabled, and inside <c>Set</c> where it is enabled already.</summary>
public sealed class EnableCallback : Component
{
    bool _isOn;
    PolyCallback _callback;

    public void Set(Action action) => Set(new PolyCallback(action));

    public void Set(Action<object?> action, object? state) => Set(new PolyCallback(action, state));

    protected override void OnEnable()
    {
        _isOn = true;
        _callback.Invoke();
    }

    protected override void OnDisable() => _isOn = false;

    void Set(PolyCallback callback)
    {
        _callback = callback;
        if (_isOn) callback.Invoke();
    }
}
