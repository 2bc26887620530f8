namespace Lanternloft.Foundation;

public sealed class PrefBool(IPref store, string key, bool defaultValue) : PrefBase<bool>(store, key, defaultValue)
{
    /// <summary>Stores the value if it is another, and tells whether it was.</summary>
    public bool CmpSet(bool value)
    {
        if (Value == value) return false;

        Value = value;
        return true;
    }

    /// <summary>True when it was off.</summary>
    public bool On() => CmpSet(true);

    /// <summary>True when it was on.</summary>
    public bool Off() => CmpSet(false);

    /// <summary>Gives the new value.</summary>
    public bool Toggle() => Value = !Value;

    protected override int ToStored(bool value) => value.Binary();

    protected override bool FromStored(int stored) => stored == 1;
}
