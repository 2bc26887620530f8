using Lanternloft.GameRules;
using Lanternloft.World;

namespace Lanternloft.Features;

public sealed record AscensionGaveUp(NonogramMainTrack Track);

/// <summary>Has the pencil guide meet a player who comes home from a play that they gave up.</summary>
public sealed class HomeInitiator_AscensionGiveUp(HomeSettling settling, DiContainer di, AscensionGaveUp gaveUp) : IHomeInitiator
{
    public async Task AfterPanelInstantiated(float fadeTime)
    {
        await settling.WaitAsync(fadeTime);
        await di.Instantiate<AscensionGiveUpFlow>().RunAsync(gaveUp.Track);
    }
}
