namespace Lanternloft.Foundation;

/// <summary>One request to the <see cref="Instantiator"/>, with the steps from which a provider builds its answer.</summary>
public readonly struct InstanceRequest
{
    readonly DiContainer _di;

    internal InstanceRequest(Address address, Node? parent, ArgumentArray args, DiContainer di, CancellationToken lifetime)
    {
        Address = address;
        Parent = parent;
        Args = args;
        _di = di;
        Lifetime = lifetime;
    }

    public Address Address { get; }

    public Node? Parent { get; }

    public ArgumentArray Args { get; }

    public CancellationToken Lifetime { get; }

    public async Task<Asset> LoadAsync() => await B.Load(Address) ?? throw Instantiator.Missing(Address);

    /// <summary>If the template cannot be had, the needs are released as soon as they have loaded.</summary>
    public async Task<Asset> LoadAsync<TNeeds>(Task<TNeeds> needsLoad) where TNeeds : struct, INeeds
    {
        try
        {
            return await LoadAsync().UntilCut(Lifetime);
        }
        catch
        {
            ReleaseAsync(needsLoad).Forget();
            throw;
        }
    }

    public Task<SceneObject> LoadAndInstantiateAsync() => LoadAndInstantiateAsync(Args);

    public async Task<SceneObject> LoadAndInstantiateAsync(ArgumentArray args) =>
        Instantiate(await LoadAsync().UntilCut(Lifetime), args);

    /// <param name="loaded">For the provider's own use: the needs do not become an argument.</param>
    public Task<SceneObject> LoadAndInstantiateAsync<TNeeds>(TNeeds needs, out Task<TNeeds> loaded)
        where TNeeds : struct, INeeds => LoadAndInstantiateAsync(needs, Args, out loaded);

    /// <inheritdoc cref="LoadAndInstantiateAsync{TNeeds}(TNeeds, out Task{TNeeds})"/>
    public Task<SceneObject> LoadAndInstantiateAsync<TNeeds>(TNeeds needs, ArgumentArray args, out Task<TNeeds> loaded)
        where TNeeds : struct, INeeds => InstantiateAfterAsync(loaded = Needs.LoadAsync(needs), args);

    public SceneObject Instantiate(Asset asset, ArgumentArray args) =>
        Lifetime.IsCancellationRequested || Parent is { IsDoomed: true }
            ? throw new OperationCanceledException($"{Address.Name()}: its owner went while it loaded", Lifetime)
            : Instantiator.Instantiate(asset, _di, Parent, args);

    /// <summary>The needs are released with the instance, or now if there is none.</summary>
    public SceneObject Instantiate<TNeeds>(Asset asset, TNeeds loaded, ArgumentArray args) where TNeeds : struct, INeeds
    {
        try
        {
            SceneObject instance = Instantiate(asset, args);
            Needs.Hold(instance, loaded);
            return instance;
        }
        catch
        {
            Needs.Release(loaded);
            throw;
        }
    }

    async Task<SceneObject> InstantiateAfterAsync<TNeeds>(Task<TNeeds> needsLoad, ArgumentArray args)
        where TNeeds : struct, INeeds => Instantiate(await LoadAsync(needsLoad), await needsLoad, args);

    static async Task ReleaseAsync<TNeeds>(Task<TNeeds> needsLoad) where TNeeds : struct, INeeds =>
        Needs.Release(await needsLoad);
}
