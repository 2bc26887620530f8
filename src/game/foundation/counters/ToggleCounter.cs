namespace Lanternloft.Foundation;

/// <summary>Counts nested holds, so that a caller can act on the first one taken and the last one released.</summary>
public struct ToggleCounter
{
    public int Count { readonly get; private set; }

    public readonly bool Any => Count != 0;

    /// <returns>Whether this is the first hold.</returns>
    public bool Set() => Count++ == 0;

    /// <returns>Whether this was the last hold.</returns>
    public bool Unset()
    {
        if (Any) return --Count == 0;

        L.E("already unset");
        return false;
    }

    public static implicit operator bool(ToggleCounter counter) => counter.Any;

    public override readonly string ToString() => $"{Count}";
}
