namespace Lanternloft.Foundation;

/// <summary>The names of an enumeration whose values run 0, 1, 2 and so on, fetched on first use.</summary>
public sealed class SequentialEnumNameCache(Type type)
{
    string[]? _names;

    public string this[int index] => (_names ??= Enum.GetNames(type))[index];
}
