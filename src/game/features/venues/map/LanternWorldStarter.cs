using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <param name="Venue">The venue to begin in, if it is open; otherwise the map shows.</param>
public sealed record LanternWorldArgs(VenueId? Venue)
{
    public override string ToString() => Venue?.ToString() ?? "map";
}

public interface ILanternWorldStarter
{
    /// <summary>Opens the world map behind a veil. Does nothing while the world is closed to the player.</summary>
    Task StartAsync(VenueId? venue = null);
}

public sealed class LanternWorldStarter(
    ActivityManager activityManager, ScreenTransition screenTransition, InputLock inputLock, UserData userData)
    : ILanternWorldStarter
{
    public async Task StartAsync(VenueId? venue = null)
    {
        if (!LanternWorldAccess.IsOpen(userData)) return;

        using Hold locked = inputLock.Lock();
        activityManager.Prewarm(Address.WIP_LanternWorldActivity);
        using (await screenTransition.EnterAsync())
            await activityManager.OpenAsync(Address.WIP_LanternWorldActivity, new(new LanternWorldArgs(venue)));
    }
}
