namespace Lanternloft.State;

/// <summary>Rations one kind of rewarded ad: so many a day, with a pause between two that also holds across midnight.</summary>
public sealed class DailyAdAllowance(UserPrefAccessor pa, string countKey, string nextKey, byte dailyLimit, Second interval)
{
    readonly UserPref_DailyAdWatchCount _count = new(pa.U32(countKey));
    readonly PrefTime _next = pa.Time(nextKey, StandardTime.LongAgo);

    public byte DailyLimit { get; } = dailyLimit;
    public StandardTime NextTime => _next.Value;

    public int Left(StandardTime now) => Math.Max(0, DailyLimit - _count.GetWatchCount(now));

    /// <summary>A pause that is longer than it can be was begun by a clock that ran ahead.</summary>
    public bool CanWatch(StandardTime now) => Left(now) > 0 && (now >= NextTime || NextTime > now + interval);

    public void Spend(StandardTime now)
    {
        _count.IncWatchCount(now);
        _next.Value = now + interval;
    }

    public void Delete()
    {
        _count.Delete();
        _next.Delete();
    }
}
