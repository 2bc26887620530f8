namespace Lanternloft.Foundation;

/// <summary>A number that is left for someone to collect once.</summary>
public struct IntHolder
{
    int _value;

    public void Set(int value) => _value = value;
    public readonly int Peek() => _value;

    /// <summary>Leaves 0 behind.</summary>
    public int Fetch()
    {
        int value = _value;
        _value = 0;
        return value;
    }
}
