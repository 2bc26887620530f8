using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Features;

public enum AscensionIntroBeat : byte { None, Intro01, Intro03 }

/// <summary>Starts the part of the climb's introduction that the home owes the player.</summary>
public sealed class HomeInitiator_AscensionIntro(
    HomeSettling settling, DiContainer di, UserData userData, HomeStore homeStore, DisplayValues displayValues) : IHomeInitiator
{
    public static AscensionIntroBeat Due(UserData userData, HomeStore homeStore)
    {
        if (AscensionIntro.OwesIntro03(userData))
            return AscensionIntroFlow.Earned(userData) ? AscensionIntroBeat.Intro03 : AscensionIntroBeat.None;

        return NonogramLevelHurdle.OwesIntro01(userData, homeStore) ? AscensionIntroBeat.Intro01 : AscensionIntroBeat.None;
    }

    public Task AfterSceneLoaded()
    {
        // The gift must not be seen on the counter before it is handed over.
        if (Due(userData, homeStore) == AscensionIntroBeat.Intro03)
            displayValues.RainbowPencil.Set(AscensionIntroFlow.ShownBeforeTheGift(userData));
        return Task.CompletedTask;
    }

    public async Task AfterPanelInstantiated(float fadeTime)
    {
        await settling.WaitAsync(fadeTime);
        AscensionIntroBeat beat = Due(userData, homeStore);
        if (beat == AscensionIntroBeat.None) return;

        var flow = di.Instantiate<AscensionIntroFlow>();
        if (beat == AscensionIntroBeat.Intro03) await flow.RunIntro03Async();
        else await flow.RunIntro01Async(userData.AscensionIntroTrack());
    }
}
