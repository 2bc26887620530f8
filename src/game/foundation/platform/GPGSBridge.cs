namespace Lanternloft.Foundation;

/// <summary>Sign-in and achievements of the games service. Every answer arrives on the main thread, in a later frame.</summary>
public static class GPGSBridge
{
    const int NoServiceCode = -1;

    /// <summary>Null on a device without a games service, where every sign-in fails.</summary>
    public static IGamesAccount? Account { get; set; }

    /// <summary>The task never fails: a failed sign-in gives a null player id.</summary>
    public static Task<(string? PlayerId, string? DisplayName)> SignIn(bool silent)
    {
        var result = new TaskCompletionSource<(string?, string?)>();
        if (Account is null) Fail((NoServiceCode, "This device has no games service."));
        else Account.SignIn(silent, player => FrameLoop.NextFrame(() => result.TrySetResult(player)), Fail);
        return result.Task;

        void Fail((int Code, string? Message) error) => FrameLoop.NextFrame(() =>
        {
            string message = error.Message ?? "no message";
            EngineLog.Warn($"[GPGS] ERROR: SignIn failed: errorCode={error.Code}, errorMessage='{message}'");
            result.TrySetResult((null, null));
        });
    }

    public static void ShowAchievementsUI() => Account?.ShowAchievements();

    /// <param name="onConfirmed">Gets the bits that the service confirmed, later or never.</param>
    public static void ReportAchievements(ulong mask, Action<ulong> onConfirmed) =>
        Account?.ReportAchievements(mask, confirmed => FrameLoop.NextFrame(() => onConfirmed(confirmed)));
}

/// <summary>The player's account with a games service. It may answer on any thread, at once or later.</summary>
public interface IGamesAccount
{
    /// <param name="silent">Whether it must do without showing anything to the player.</param>
    void SignIn(
        bool silent, Action<(string PlayerId, string DisplayName)> onSuccess, Action<(int Code, string? Message)> onError);

    /// <summary>What lets the account server check with the service that this player is signed in here. Never log it.</summary>
    string? ProofOf(string playerId) => null;

    void ShowAchievements();

    /// <param name="onReported">Gets the bits that the service confirmed, and may never be called.</param>
    void ReportAchievements(ulong mask, Action<ulong> onReported);
}
