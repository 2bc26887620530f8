namespace Lanternloft.Foundation;

/// <summary>Turns an address and arguments into an injected, inactive object, for its caller to fill and activate.</summary>
public sealed class Instantiator(DiContainer di)
{
    readonly Dictionary<Address, Lazy<IInstanceProvider>> _instanceProviders = [];
    readonly Dictionary<Address, Lazy<IArgumentProvider>> _argumentProviders = [];

    /// <summary>Takes the place of any provider that the address has.</summary>
    public void Add(Address address, IInstanceProvider provider) => _instanceProviders[address] = new(provider);

    /// <summary>The provider is built when its address is first asked for or prewarmed.</summary>
    public void Add<TProvider>(Address address) where TProvider : class, IInstanceProvider =>
        _instanceProviders.Add(address, Once<IInstanceProvider>(() => di.Instantiate<TProvider>()));

    public void AddDeferredArgProvider<TProvider>(Address address) where TProvider : class, IArgumentProvider =>
        _argumentProviders.Add(address, Once<IArgumentProvider>(() => di.Instantiate<TProvider>()));

    /// <summary>One such object is built at first need, and is then an argument of every request for the address.</summary>
    public void AddDeferredArg<TArgument>(Address address) where TArgument : class =>
        _argumentProviders.Add(address, Once<IArgumentProvider>(() => new CacheProvider(di.Instantiate<TArgument>())));

    public void Prewarm(Address address)
    {
        if (ProviderOf(address) is IPrewarmableProvider provider) provider.Prewarm();
        else B.Prewarm(address);
    }

    public Task<SceneObject> ProvideDeactivatedAsync(Address address, Node? parent, ArgumentArray args = default) =>
        ProvideDeactivatedAsync(address, parent, CancellationToken.None, args);

    /// <param name="lifetime">Once it has ended, the call is cancelled and leaves no instance behind.</param>
    public async Task<SceneObject> ProvideDeactivatedAsync(
        Address address, Node? parent, CancellationToken lifetime, ArgumentArray args = default)
    {
        _argumentProviders.GetValueOrDefault(address)?.Value.Provide(ref args);
        var request = new InstanceRequest(address, parent, args, di, lifetime);
        SceneObject instance = await (ProviderOf(address)?.ProvideDeactivatedAsync(request) ?? request.LoadAndInstantiateAsync());
        if (!lifetime.IsCancellationRequested) return instance;

        Needs.ReleaseHeld(instance);
        instance.Destroy();
        throw new OperationCanceledException($"{address.Name()}: its owner went while it was filled", lifetime);
    }

    /// <summary>The loaded needs become an argument of the instance, and are released when it is destroyed.</summary>
    public async Task<SceneObject> ProvideDeactivatedAsync<TNeeds>(
        Address address, Node? parent, TNeeds needs, ArgumentArray args = default) where TNeeds : struct, INeeds
    {
        Prewarm(address);
        TNeeds loaded = await Needs.LoadAsync(needs);
        try
        {
            if (parent is null or { IsDoomed: true })
                throw new OperationCanceledException($"{address.Name()}: its parent went under its needs' load");

            SceneObject instance = await ProvideDeactivatedAsync(address, parent, args + loaded);
            Needs.Hold(instance, loaded);
            return instance;
        }
        catch
        {
            Needs.Release(loaded);
            throw;
        }
    }

    internal static SceneObject Instantiate(Asset asset, DiContainer di, Node? parent, ArgumentArray args)
    {
        Template template = asset switch
        {
            Template plain => plain,
            InstantiationDef definition => definition.Resolve(ref args),
            _ => throw new ArgumentException($"Invalid asset type: {asset.GetType().Name}"),
        };
        SceneObject instance = di.InstantiateTemplateInactive(template, parent, args);
        instance.Name = asset.Name;
        return instance;
    }

    internal static KeyNotFoundException Missing(Address address) => new($"There is no template {address.Name()} to copy.");

    IInstanceProvider? ProviderOf(Address address) => _instanceProviders.GetValueOrDefault(address)?.Value;

    // In this mode a construction that failed is tried again.
    static Lazy<T> Once<T>(Func<T> build) => new(build, LazyThreadSafetyMode.PublicationOnly);

    sealed class CacheProvider(object argument) : IArgumentProvider
    {
        public void Provide(ref ArgumentArray input) => input += argument;
    }
}
