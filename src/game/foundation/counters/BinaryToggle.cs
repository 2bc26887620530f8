namespace Lanternloft.Foundation;

/// <summary>A flag whose switches tell whether they changed it. Keep it in a field: a copy is switched on its own.</summary>
public struct BinaryToggle
{
    bool _state;

    public static implicit operator bool(BinaryToggle toggle) => toggle._state;

    public bool On() => _state.ToTrue();

    public bool Off() => _state.ToFalse();
}
