using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A line of the carpenter's below the board of the next picture, whenever that is played.</summary>
public sealed class OrgelCarpenterSpeech(SceneObjectReg sceneObjects, ScopeCancellation scope)
{
    const float BeforeSeconds = 0.3f, StaySeconds = 2;

    public async Task QueueNonogramCarpenterSpeech()
    {
        B.Prewarm(Address.OrgelEventTutorialSpeech);
        SceneObject place = await sceneObjects.Poll(SceneObjectId.NonogramBottomSlot, scope.Token);
        var slot = place.Get<NonogramBottomSlot>()!;
        await Wait.Seconds(BeforeSeconds, slot.Lifetime);

        SceneObject carpenter = await slot.OccupyAsync(Address.OrgelEventTutorialSpeech);
        var cue = carpenter.Get<CuePlayer>()!;
        await cue.PlayAsync(PanelCue.Enter);
        await Wait.Seconds(StaySeconds, cue.Lifetime);
        await cue.PlayAsync(PanelCue.Exit);
        slot.Vacate(carpenter);
    }
}
