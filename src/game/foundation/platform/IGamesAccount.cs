namespace Lanternloft.Foundation;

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
