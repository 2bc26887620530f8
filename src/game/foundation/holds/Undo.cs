namespace Lanternloft.Foundation;

/// <summary>Runs its action when it is disposed for the first time.</summary>
public sealed class Undo(Action? action) : IDisposable
{
    /// <summary>For when nothing was done.</summary>
    public static Undo Nothing { get; } = new(null);

    public void Dispose()
    {
        Action? once = action;
        action = null;
        once?.Invoke();
    }
}
