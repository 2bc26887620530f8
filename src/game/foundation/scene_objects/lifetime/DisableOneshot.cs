namespace Lanternloft.Foundation;

/// <summary>Calls back whenever it is disabled, by itself or with its object.</summary>
public sealed class DisableOneshot : Component
{
    Action? _callback;

    public static DisableOneshot Add(SceneObject owner, Action action) =>
        owner.Add<DisableOneshot>(added => added._callback = action);

    protected override void OnDisable() => _callback?.Invoke();
}
