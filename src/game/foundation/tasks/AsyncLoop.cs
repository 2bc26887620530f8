namespace Lanternloft.Foundation;

/// <summary>Tries things again. The pauses count unscaled frame time; what a try throws ends the loop.</summary>
public static class AsyncLoop
{
    /// <summary>Whether one of at most <paramref name="count"/> tries succeeded.</summary>
    /// <param name="guard">Asked before each try; false gives up.</param>
    public static async Task<bool> TryRepeatUntil(
        int count, Func<Task<bool>> predicate, float intervalRealTimeSec, Func<bool>? guard = null)
    {
        for (int left = count; left > 0 && Allows(guard); left--)
        {
            if (await predicate()) return true;
            if (left > 1) await Pause(intervalRealTimeSec);
        }
        return false;
    }

    /// <summary>Tries until the step succeeds or the guard says no. Each pause is twice the last, up to a limit.</summary>
    public static async Task<bool> RetryWithBackoff(
        Func<Task<bool>> step, float initialSec, float maxSec, Func<bool>? guard = null)
    {
        for (float delay = initialSec; Allows(guard); delay = MathF.Min(2 * delay, maxSec))
        {
            if (await step()) return true;
            await Wait.UnscaledSeconds(delay);
        }
        return false;
    }

    /// <summary>Repeats the action until <paramref name="yield"/> holds.</summary>
    /// <exception cref="TimeoutException">It still does not hold after the time given.</exception>
    public static async Task UntilYieldDo(
        Func<Task> action, Func<bool> yield, float timeoutRealTimeSec, float intervalRealTimeSec, string? whatFailed = null)
    {
        double deadline = Clocks.RealNow + timeoutRealTimeSec;
        while (!yield())
        {
            if (Clocks.RealNow > deadline)
            {
                string opening = whatFailed is null ? "Gave" : $"{whatFailed} - gave";
                throw new TimeoutException(FormattableString.Invariant($"{opening} up after {timeoutRealTimeSec}s."));
            }

            await action();
            await Pause(intervalRealTimeSec);
        }
    }

    /// <summary>Asks once a frame until there is a value.</summary>
    /// <exception cref="TimeoutException">None came within the budget.</exception>
    public static async Task<T> UntilYield<T>(Func<T?> yield, int frameBudget, string whatFailed) where T : class
    {
        for (int frame = 0; frame < frameBudget; frame++)
        {
            if (yield() is { } value) return value;
            await Wait.Frame();
        }
        throw new TimeoutException($"{whatFailed} - gave up after {frameBudget} frames.");
    }

    static bool Allows(Func<bool>? guard) => guard?.Invoke() ?? true;

    static ValueTask Pause(float seconds) => seconds > 0 ? Wait.UnscaledSeconds(seconds) : ValueTask.CompletedTask;
}
