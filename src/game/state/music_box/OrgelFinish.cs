using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The day on which a week's music box was finished.</summary>
public readonly record struct OrgelFinish(OrgelKey Key, OrgelDate Day)
{
    /// <summary>The next music box starts on this day at the earliest.</summary>
    public GameDate SuccessorFloor => Day.CalendarDay.Tomorrow();

    public override string ToString() => $"{Key}@{Day}";
}
