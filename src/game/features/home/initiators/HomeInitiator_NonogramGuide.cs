namespace Lanternloft.Features;

/// <summary>Points a new player who left before the end of the lessons at the play button again.</summary>
public sealed class HomeInitiator_NonogramGuide(HomeSettling settling) : IHomeInitiator
{
    public async Task AfterPanelInstantiated(float fadeTime)
    {
        await settling.WaitAsync(fadeTime);
        // TODO: run the Nonogram_Tutorial_Guide here once it exists.
    }
}
