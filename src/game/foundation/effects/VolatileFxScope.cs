namespace Lanternloft.Foundation;

/// <inheritdoc cref="VolatileFxBhv.ConsciousScope"/>
public readonly struct VolatileFxScope : IDisposable
{
    readonly VolatileFxBhv? _target;

    public VolatileFxScope(VolatileFxBhv target) => (_target = target).SetConscious();

    public void Dispose() => _target?.SetUnconscious();
}
