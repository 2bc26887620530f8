namespace Lanternloft.State;

/// <summary>How many ads were watched on one day. The day is stored in the upper 16 bits, the count in the lower.</summary>
public sealed class UserPref_DailyAdWatchCount(PrefU32 cell)
{
    public int GetWatchCount(StandardTime time) => cell.Value >> 16 == time.ToGameDate().Val ? (ushort)cell.Value : 0;

    public void IncWatchCount(StandardTime time) =>
        cell.Value = (uint)time.ToGameDate().Val << 16 | ushort.CreateSaturating(GetWatchCount(time) + 1);

    public void Delete() => cell.Delete();
}
