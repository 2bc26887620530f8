namespace Lanternloft.Foundation;

public static class ActionUtils
{
    /// <summary>Calls a stored callback once: it is cleared first, so that it may store its successor.</summary>
    public static void ClearInvoke<T>(ref Action<T>? action, T argument) =>
        Interlocked.Exchange(ref action, null)?.Invoke(argument);

    /// <summary>Calls the action and logs what it throws.</summary>
    public static void InvokeSwallow(this Action action) => InvokeEach(static action => action(), action);

    /// <summary>Raises an event. A listener that throws is logged, and the later ones still get their turn.</summary>
    public static void InvokeEach(this Action? listeners)
    {
        foreach (Action listener in Delegate.EnumerateInvocationList(listeners))
            listener.InvokeSwallow();
    }

    /// <inheritdoc cref="InvokeEach(Action?)"/>
    public static void InvokeEach<T>(this Action<T>? listeners, T argument)
    {
        foreach (Action<T> listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(argument);
            }
            catch (Exception error)
            {
                L.E(error);
            }
        }
    }
}
