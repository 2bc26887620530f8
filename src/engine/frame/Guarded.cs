namespace Lanternloft.Engine;

/// <summary>Calls code that may throw. The error is logged, and the frame goes on.</summary>
static class Guarded
{
    /// <summary>Every listener of an event gets its turn, whatever the earlier ones did.</summary>
    public static void Run(Action? listeners)
    {
        foreach (Action listener in Delegate.EnumerateInvocationList(listeners))
            Run(static action => action(), listener);
    }

    public static void Run<T>(Action<T>? listeners, T argument)
    {
        foreach (Action<T> listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(argument);
            }
            catch (Exception error)
            {
                EngineLog.Exception(error, argument as EngineObject);
            }
        }
    }
}
