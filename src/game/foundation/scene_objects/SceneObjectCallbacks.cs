namespace Lanternloft.Foundation;

public static class SceneObjectCallbacks
{
    /// <summary>The action runs each time the object becomes active, and now if it is.</summary>
    public static void SubscribeEnable(this SceneObject owner, Action<object?> action, object? state) =>
        owner.Add<EnableCallback>().Set(action, state);

    public static void SubscribeDestroy(this SceneObject owner, Action action) => owner.Add<DestroyCallback>().Set(action);

    public static void SubscribeDestroy(this SceneObject owner, Action<object?> action, object? state) =>
        owner.Add<DestroyCallback>().Set(action, state);
}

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

/// <summary>Calls back when it is destroyed, also with an object that was never active.</summary>
public sealed class DestroyCallback : Component
{
    PolyCallback _callback;

    public DestroyCallback() => Destroyed += _ => _callback.Invoke();

    public void Set(Action action) => _callback = new(action);

    public void Set(Action<object?> action, object? state) => _callback = new(action, state);
}

/// <summary>Calls back whenever it is disabled, by itself or with its object.</summary>
public sealed class DisableOneshot : Component
{
    Action? _callback;

    public static DisableOneshot Add(SceneObject owner, Action action) =>
        owner.Add<DisableOneshot>(added => added._callback = action);

    protected override void OnDisable() => _callback?.Invoke();
}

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
