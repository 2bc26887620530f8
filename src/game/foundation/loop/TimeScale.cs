namespace Lanternloft.Foundation;

/// <summary>The game's speed: the product of the factors that its owners have set.</summary>
public static class TimeScale
{
    static readonly ListDictRef<object, float> _scales = new(capacity: 4);

    public static void Set(object owner, float scale)
    {
        if (_scales.TryGetValue(owner, out _, out int index)) _scales[index] = (owner, scale);
        else _scales.Add(owner, scale);
        Apply();
    }

    public static void Unset(object owner)
    {
        if (_scales.TryRemove(owner, out _)) Apply();
    }

    public static void Clear()
    {
        _scales.Clear();
        Apply();
    }

    static void Apply()
    {
        float product = 1;
        foreach (var (_, scale) in _scales) product *= scale;
        Clocks.TimeScale = product;
    }
}
