using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Devtools;

/// <summary>
/// Switches on what only testers see, and puts the player where a feature begins. Most of it changes the save directly. The
/// group's own commands are about the world map.
/// </summary>
[DizirGroup(null, typeof(TowerCommands), typeof(MusicBoxUnlockCommands), typeof(AscensionIntroCommands), typeof(MusicBoxCommands),
    typeof(ChoreCommands), typeof(GiftCommands), typeof(OtherlandCommands), typeof(PopupCommands))]
public sealed class DizirGroup_Feat(UserData userData, DisplayValues displayValues, CatOutings outings)
{
    LanternWorldModel World => userData.LanternWorld;

    [Dizir("LanternWorld", "Turn On", Relaunch = true)]
    public string LanternWorld_On()
    {
        LanternWorldAccess.SetCandyOn(true);
        return "LanternWorld is on for this test device.";
    }

    [Dizir("LanternWorld", "Turn Off", Relaunch = true)]
    public string LanternWorld_Off()
    {
        LanternWorldAccess.SetCandyOn(false);
        return "LanternWorld is off.";
    }

    /// <summary>Completes the story up to the floor at which the world map opens.</summary>
    [Dizir("LanternWorld", "Unlock", Relaunch = true)]
    public string LanternWorld_Unlock()
    {
        const TowerLevel Hurdle = LanternWorldAccess.OpeningLevel;
        if (!LanternWorldAccess.TestUnlockHurdle(userData))
        {
            userData.MainMissionProgress.SetToNotInProgress();
            userData.MissionResult.CompleteUntil(MainMissionOrderTable.Get((MainMissionIndex)(Hurdle.ToIndex() - 1)));
        }
        return $"Tower level {userData.TowerLevel}: LanternWorld's hurdle is level {Hurdle.Str()}.";
    }

    [Dizir("LanternWorld", "Coin Add")]
    public string LanternWorld_CoinAdd(VenueId venue = VenueId.Cafe, int amount = 100)
    {
        CheckSome(amount);
        World.Venue(venue).Earn(new(amount));
        return $"{venue}: {World.Venue(venue).Coin}";
    }

    [Dizir("LanternWorld", "Star Candy Add")]
    public string LanternWorld_StarCandyAdd(int amount = 200)
    {
        CheckSome(amount);
        StarCandy before = World.StarCandy;
        World.Earn(new(amount));
        displayValues.PlusStarCandy(World.StarCandy - before);
        return $"Star candy: {World.StarCandy}";
    }

    [Dizir("LanternWorld", "Open Venue")]
    public string LanternWorld_OpenVenue(VenueId venue = VenueId.Cafe) =>
        World.TryOpen(venue, StarCandy.Zero) ? $"{venue}: open." : $"{venue}: open already.";

    [Dizir("LanternWorld", "Guests Now")]
    public string LanternWorld_GuestsNow()
    {
        outings.SendGuests();
        return World.Out.Any() ? $"Out: {World.Out}" : "No one out: open a venue with a design placed first.";
    }

    [Dizir("LanternWorld", "Clear Interiors")]
    public string LanternWorld_ClearInteriors(VenueId venue = VenueId.Cafe)
    {
        World.Venue(venue).DebugClearInteriors();
        return $"{venue}: no interior placed.";
    }

    static void CheckSome(int amount)
    {
        if (amount < 1) throw new DizirArgsException("amount: more than 0");
    }
}
