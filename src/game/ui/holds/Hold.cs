namespace Lanternloft.UI;

/// <summary>Keeps a <see cref="HoldCount"/> on until it is disposed. Disposing it again does nothing.</summary>
public sealed class Hold : IDisposable
{
    readonly HoldCount _count;

    internal Hold(HoldCount count) => _count = count;

    public void Dispose() => _count.Release(this);
}
