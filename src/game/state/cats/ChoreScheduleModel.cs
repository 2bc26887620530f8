namespace Lanternloft.State;

/// <summary>From when on a cat may ask for the next chore.</summary>
public sealed class ChoreScheduleModel(StandardTime startTime)
{
    public ChoreScheduleModel() : this(StandardTime.FarFuture) { }

    public StandardTime StartTime { get; private set; } = startTime;

    public bool IsBootstrapped() => StartTime != StandardTime.FarFuture;
    public bool IsAvailable(StandardTime now) => StartTime <= now;

    public void Reset(StandardTime startTime) => StartTime = startTime;
}
