namespace Lanternloft.State;

/// <summary>The last day on which the player watched the ad that is offered once a day.</summary>
public sealed class UserPref_DailyAdWatchDate(UserPrefAccessor pa, string key)
{
    const int Never = -12341234;

    readonly PrefS32 _cell = pa.S32(key, Never);

    public bool CanWatch(GameDate today) => _cell.Value != today.Val;
    public void Set(GameDate date) => _cell.Value = date.Val;
    public void Reset() => _cell.Delete();
}
