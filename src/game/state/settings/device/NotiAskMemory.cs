namespace Lanternloft.State;

/// <summary>How often, and when last, the player was asked to allow notifications.</summary>
public sealed class NotiAskMemory(IPref pref)
{
    readonly PrefS32 _count = pref.S32("q3NvA8wE");
    readonly PrefTime _last = pref.Time("Hd5uKp2X", StandardTime.LongAgo);

    public int Count => _count.Value;
    public StandardTime Last => _last.Value;

    public void Record(StandardTime now) => (_count.Value, _last.Value) = (Count + 1, now);

    /// <summary>Lets the next ask come at once. The count stays.</summary>
    public void EndWait() => _last.Delete();

    public void Delete()
    {
        _count.Delete();
        _last.Delete();
    }
}
