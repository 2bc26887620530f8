namespace Lanternloft.Foundation;

/// <summary>A flag that can be set but never cleared. Keep it in a field: a copy is set on its own.</summary>
public struct OneWayToggle
{
    bool _value;

    public static implicit operator bool(OneWayToggle toggle) => toggle._value;

    /// <summary>True only the first time.</summary>
    public bool Set() => _value.ToTrue();
}
