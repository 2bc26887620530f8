namespace Lanternloft.Foundation;

/// <summary>Takes what must end with a scope but was made after the scope was built.</summary>
public sealed class DisposeSink : IDisposable
{
    readonly Stack<IDisposable> _items = [];

    public void Add(IDisposable disposable) => _items.Push(disposable);

    /// <summary>Disposes the newest first and leaves the sink empty, ready for more.</summary>
    public void Dispose()
    {
        while (_items.TryPop(out IDisposable? item))
            ActionUtils.InvokeSwallow(item.Dispose);
    }
}

public static class DisposeSinkExtensions
{
    /// <summary>Hands the object to the nearest scope that binds a <see cref="DisposeSink"/>.</summary>
    public static T RegisterDisposable<T>(this DiContainer di, T disposable) where T : IDisposable
    {
        di.Resolve<DisposeSink>().Add(disposable);
        return disposable;
    }
}
