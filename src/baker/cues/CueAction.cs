using Lanternloft.UI;

namespace Lanternloft.Baker;

/// <summary>What a line does to one target: an entry that has yet to be given its time.</summary>
/// <param name="Ticks">How long it works; none where only play can tell.</param>
sealed record CueAction(CueEntry Entry, int? Ticks = 0)
{
    /// <summary>Puts the target where the tween begins, just before it.</summary>
    public CueEntry? Jump { get; init; }

    /// <summary>Whether the jump is made when the sequence begins, so that the target waits there for its turn.</summary>
    public bool JumpsEarly { get; init; }

    public bool IsEndless => Entry.IsTween && Entry.Loops == 0;

    public static CueAction Command(CueKind kind, int data0 = 0, int data1 = 0, int data2 = 0, byte target = CueEntry.NoTarget) =>
        new(new CueEntry(Delay: 0, kind, target, Trigger: 0, data0, data1, data2));
}
