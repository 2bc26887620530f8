namespace Lanternloft.Foundation;

public sealed class PrefU32(IPref store, string key, uint defaultValue) : PrefBase<uint>(store, key, defaultValue)
{
    protected override int ToStored(uint value) => (int)value;

    protected override uint FromStored(int stored) => (uint)stored;
}
