namespace Lanternloft.Foundation;

/// <summary>A countdown. Keep it in a field: a copy counts on its own.</summary>
public struct Timer(float seconds)
{
    public float TimeLeft { readonly get; private set; } = seconds;

    public readonly bool IsDone => TimeLeft <= 0;

    /// <returns>Whether this step ended it.</returns>
    public bool Advance(float elapsedSeconds)
    {
        if (IsDone) return false;

        TimeLeft -= elapsedSeconds;
        return IsDone;
    }
}
