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
