using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Dialogues;

public static class OtherlandMessages
{
    const float RestSec = 0.3f;

    /// <summary>What the voice says at the otherland's gate. It speaks only while the gate is in sight but shut.</summary>
    public static async Task PlayMessageForEntranceStageAsync(
        this DivineMessagePlayer player, OtherlandEntranceStage stage, bool ducking)
    {
        if (stage != OtherlandEntranceStage.Obstructing) return;

        await player.PlayAsync(TK(Lines.OtherlandEntrance.ComeBackLater), ducking);
        await Wait.Seconds(RestSec);
    }
}
