namespace Lanternloft.Foundation;

/// <summary>Calls back when it is destroyed, also with an object that was never active.</summary>
public sealed class DestroyCallback : Component
{
    PolyCallback _callback;

    public DestroyCallback() => Destroyed += _ => _callback.Invoke();

    public void Set(Action action) => _callback = new(action);

    public void Set(Action<object?> action, object? state) => _callback = new(action, state);
}
