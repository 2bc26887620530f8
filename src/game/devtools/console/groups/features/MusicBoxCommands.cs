using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Devtools;

/// <summary>The levels and rewards of single music boxes.</summary>
public sealed class MusicBoxCommands(OrgelEventModel orgelEvent)
{
    /// <summary>The boxes of a month open in their order, so the earlier ones are completed too.</summary>
    [Dizir("Orgel", "Complete", Relaunch = true)]
    public string Orgel_Complete(OrgelKey key)
    {
        for (OrgelOrd ord = OrgelOrd._1; ord <= key.Ord; ord++)
        {
            OrgelKey each = key with { Ord = ord };
            OrgelState state = orgelEvent.IsUnlocked(each) ? orgelEvent[each] : orgelEvent.UnlockKeepCurrent(each);
            state.ForceComplete();
        }
        orgelEvent.LastPlayed ??= key;
        return $"Orgel {key} completed, with the month's earlier ones.";
    }

    [Dizir("Orgel Current", "Progress Reset")]
    public string Orgel_CurrentProgressReset()
    {
        GetCurrentOrgelEvent().ForceReset();
        return "Orgel Current progress has been reset.";
    }

    [Dizir("Orgel Current", "Progress All Complete")]
    public string Orgel_CurrentProgressAllComplete()
    {
        GetCurrentOrgelEvent().SetProgressAllCompleted();
        return "Orgel Current progress has been completed.";
    }

    [Dizir("Orgel Current", "Phase Reward Reset")]
    public string Orgel_CurrentPhaseReset()
    {
        GetCurrentOrgelEvent().ResetPhaseReward();
        return "Orgel Current phase reward has been reset.";
    }

    OrgelState GetCurrentOrgelEvent()
    {
        OrgelDate today = OrgelDate.FromTime(Chrono.Now());
        return orgelEvent.UpdateCurrent(today, orgelEvent.FinishedAsOf(today))?.State
            ?? throw new DizirRefusal($"no Orgel is current on {today.CalendarDay}");
    }
}
