namespace Lanternloft.Foundation;

public sealed class PrefEnum<T>(IPref store, string key, T defaultValue) : PrefBase<T>(store, key, defaultValue)
    where T : struct, Enum
{
    protected override int ToStored(T value) => value.S32();

    protected override T FromStored(int stored) => EnumUtils.FromS32<T>(stored);
}
