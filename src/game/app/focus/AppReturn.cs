using Lanternloft.Accounts;
using Lanternloft.Ads;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.App;

/// <summary>Knows how long the player was away, also across the end of the process.</summary>
[method: InjectConstructor]
public sealed class AppReturn(GamePref gamePref, LaunchEnv env, AdTimer adTimer, CloudSync cloudSync)
{
    /// <summary>In that time the player may have been on another device.</summary>
    const int SecondsUntilCloudIsRead = 5 * 60;

    public void Leave(StandardTime now) => Store(now);

    /// <summary>Who quits from the background has been away since they went there.</summary>
    public void Quit(StandardTime now)
    {
        if (gamePref.AwaySince is null) Leave(now);
    }

    public void Arrive(StandardTime now)
    {
        if (gamePref.AwaySince is not { } since) return;

        Store(null);
        // The difference is signed, so a clock that was set back is no absence.
        int secondsAway = (now - since).Val;
        if (secondsAway > GameConfig.InterstitialAd_PlayInterval.Val) adTimer.UpdateCheckpoint();
        if (secondsAway >= SecondsUntilCloudIsRead) cloudSync.LookAgainAsync().Forget();
        if (secondsAway >= NotiAskFlow.AwayEndsWait.Val) NotiAskFlow.Memory(env, gamePref).EndWait();
    }

    void Store(StandardTime? awaySince)
    {
        gamePref.AwaySince = awaySince;
        gamePref.Save();
    }
}
