using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Tells a tester what is new in this build.</summary>
public sealed class HomeInitiator_TestChanges(HomeSettling settling, ModalOpener modals, GamePref gamePref) : IHomeInitiator
{
    public async Task AfterPanelInstantiated(float fadeTime)
    {
        await settling.WaitAsync(fadeTime);
        if (TestBuildChanges.Running is { } changes) await ShowAsync(changes);
    }

    /// <summary>The list counts as seen from the start, so that closing the game over it does not bring it back.</summary>
    public Task ShowAsync(TestBuildChanges changes)
    {
        ModalForm form = TestBuildChanges.Form(changes.Unseen(gamePref.TestChangesSeen));
        gamePref.TestChangesSeen = changes.Code;
        gamePref.Save();
        return modals.OpenAsync(form);
    }
}
