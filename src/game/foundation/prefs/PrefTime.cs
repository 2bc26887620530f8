namespace Lanternloft.Foundation;

public sealed class PrefTime(IPref store, string key, StandardTime defaultValue)
    : PrefBase<StandardTime>(store, key, defaultValue)
{
    /// <summary>Stores the time only if it is later than the one stored.</summary>
    public void ExtendTo(StandardTime value)
    {
        if (value > Value) Value = value;
    }

    protected override int ToStored(StandardTime value) => (int)value.Val;

    protected override StandardTime FromStored(int stored) => new((uint)stored);
}
