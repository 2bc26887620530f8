namespace Lanternloft.Foundation;

/// <summary>Bound as an instance, its token ends with the scope, and stays readable afterwards.</summary>
public sealed class ScopeCancellation : IDisposable
{
    readonly CancellationTokenSource _source = new();

    public CancellationToken Token => _source.Token;

    public void Dispose() => _source.Cancel();
}
