namespace Lanternloft.Foundation;

public sealed class PrefS32(IPref store, string key, int defaultValue) : PrefBase<int>(store, key, defaultValue)
{
    protected override int ToStored(int value) => value;

    protected override int FromStored(int stored) => stored;
}
