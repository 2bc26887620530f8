namespace Lanternloft.Ads;

public enum PlayAdResult : byte { Success, Failed, Cancelled }

/// <summary>The three moments of one play of an ad.</summary>
/// <param name="Hidden">The game has the screen back.</param>
/// <param name="Released">The slot has stopped waiting for a silent network. It never comes in a play that ends normally.</param>
/// <param name="Result">Comes one frame after the play was settled.</param>
public readonly record struct AdPlayback(Task Hidden, Task Released, Task<PlayAdResult> Result)
{
    /// <summary>A play that never started.</summary>
    public static AdPlayback Failed =>
        new(Task.CompletedTask, new TaskCompletionSource().Task, Task.FromResult(PlayAdResult.Failed));
}
