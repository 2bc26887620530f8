namespace Lanternloft.State;

public sealed class UserPref_SkinSeen(PrefU64 cell)
{
    public SkinSeenField Get() => new(cell.Value);

    public void Set(SkinSeenField seen)
    {
        if (seen != Get()) cell.Value = seen.Packed;
    }
}
