using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A line of the carpenter's below the next picture of the music box, whenever that is played.</summary>
public sealed class OrgelCarpenterSpeech(SceneObjectReg sceneObjects, ScopeCancellation scope)
{
    const float BeforeSeconds = 0.3f, StaySeconds = 2;

    // Any other picture has stars or a clock to lose, and perhaps somebody else below it.
    NonogramBottomSlot? Slot =>
        sceneObjects.Find(SceneObjectId.NonogramBottomSlot)?.GetUp<NonogramActivity>() is { Ctx.Lv.Track: NonogramTrack.Orgel } play
            ? play.BottomSlot
            : null;

    public async Task QueueNonogramCarpenterSpeech()
    {
        B.Prewarm(Address.OrgelEventTutorialSpeech);
        await Wait.Until(() => Slot is not null, scope.Token);
        NonogramBottomSlot slot = Slot!;
        await Wait.Seconds(BeforeSeconds, slot.Lifetime);

        SceneObject carpenter = await slot.OccupyAsync(Address.OrgelEventTutorialSpeech);
        var cue = carpenter.Get<CuePlayer>()!;
        await cue.PlayAsync(PanelCue.Enter);
        await Wait.Seconds(StaySeconds, cue.Lifetime);
        await cue.PlayAsync(PanelCue.Exit);
        slot.Vacate(carpenter);
    }
}
