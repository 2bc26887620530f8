namespace Lanternloft.UI;

/// <summary>Finds the handlers of pointer events and calls them.</summary>
public static class UIEventRouting
{
    /// <summary>The nearest object, from the given one upwards, that has an enabled handler of that kind.</summary>
    public static SceneObject? GetEventHandler<T>(SceneObject? from) where T : class, IUIEventTarget =>
        from.IsAlive() ? (from.GetUp<T>(Search.ActiveAndEnabled) as Component)?.SceneObject : null;

    /// <summary>Calls the target's enabled handlers of one kind. One that throws is logged, and the others still hear.</summary>
    public static void Execute<T, TData>(SceneObject? target, TData data, Action<T, TData> call) where T : class, IUIEventTarget
    {
        if (!target.IsAlive()) return;

        using var _ = ListPool<T>.Rent(out List<T> handlers);
        target.GetAll(handlers);
        foreach (T handler in handlers)
        {
            try
            {
                if (handler is Component { IsDestroyed: false, IsActive: true }) call(handler, data);
            }
            catch (Exception error)
            {
                EngineLog.Exception(error, handler);
            }
        }
    }
}
