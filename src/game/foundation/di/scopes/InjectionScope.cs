namespace Lanternloft.Foundation;

/// <summary>A component that owns a container, ticks its services in every frame and disposes them when it ends.</summary>
public abstract class InjectionScope : Component, IDisposable
{
    Kernel? _kernel;

    /// <summary>Null until the scope is built, and again after its end.</summary>
    public DiContainer? Container { get; private set; }

    /// <summary>Ends the scope. A second call does nothing.</summary>
    public virtual void Dispose()
    {
        _kernel?.Dispose();
        (_kernel, Container) = (null, null);
    }

    protected override void OnUpdate() => _kernel?.Tick();

    /// <summary>Builds the scheme's flagged services; only when that succeeds does the scope have a container.</summary>
    private protected void Open(InstallScheme scheme, DiContainer container)
    {
        scheme.End(container, out _kernel);
        Container = container;
    }

    // OnDestroy would miss a scope that never woke.
    private protected void EndWithObject() => Destroyed += _ => Dispose();
}
