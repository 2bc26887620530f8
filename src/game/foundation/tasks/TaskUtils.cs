namespace Lanternloft.Foundation;

public static class TaskUtils
{
    /// <summary>Stops waiting when the token ends. The work itself goes on, and is logged should it fail later.</summary>
    public static Task UntilCut(this Task task, CancellationToken token) => CanBeCut(task, token) ? Cut(task, token) : task;

    /// <inheritdoc cref="UntilCut(Task, CancellationToken)"/>
    public static Task<T> UntilCut<T>(this Task<T> task, CancellationToken token)
    {
        return CanBeCut(task, token) ? CutWithResult() : task;

        async Task<T> CutWithResult()
        {
            await Cut(task, token);
            return await task;
        }
    }

    /// <summary>Asks at once and then once a frame, and also while the game quits, when no frame runs.</summary>
    /// <returns>False when so many real seconds have passed and it still does not hold.</returns>
    public static async Task<bool> PollUntil(Func<bool> predicate, double timeoutSec)
    {
        double deadline = Clocks.RealNow + timeoutSec;
        await Wait.Until(() => predicate() || Clocks.RealNow > deadline);
        return predicate();
    }

    /// <summary>Ends a promise that is kept in a field. The field is cleared first, so a second call does nothing.</summary>
    public static bool ClearSetResult(ref TaskCompletionSource? promise) => Take(ref promise)?.TrySetResult() ?? false;

    /// <inheritdoc cref="ClearSetResult(ref TaskCompletionSource?)"/>
    public static bool ClearSetResult<T>(ref TaskCompletionSource<T>? promise, T result) =>
        Take(ref promise)?.TrySetResult(result) ?? false;

    /// <inheritdoc cref="ClearSetResult(ref TaskCompletionSource?)"/>
    public static bool ClearSetCanceled(ref TaskCompletionSource? promise) => Take(ref promise)?.TrySetCanceled() ?? false;

    /// <inheritdoc cref="ClearSetResult(ref TaskCompletionSource?)"/>
    public static bool ClearSetCanceled<T>(ref TaskCompletionSource<T>? promise) => Take(ref promise)?.TrySetCanceled() ?? false;

    static T? Take<T>(ref T? promise) where T : class => Interlocked.Exchange(ref promise, null);

    static bool CanBeCut(Task task, CancellationToken token) => !task.IsCompleted && token.CanBeCanceled;

    static async Task Cut(Task task, CancellationToken token)
    {
        await task.WaitAsync(token)
            .ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        if (token.IsCancellationRequested) task.Forget();

        token.ThrowIfCancellationRequested();
        await task;
    }
}
