namespace Lanternloft.Foundation;

/// <summary>Says where an asset comes from. The default value names none.</summary>
public readonly struct AssetRef<T> where T : Asset
{
    readonly Address? _address;
    readonly AssetLocation? _location;

    AssetRef(Address? address, AssetLocation? location) => (_address, _location) = (address, location);

    public static implicit operator AssetRef<T>(Address address) => new(address, null);

    public static implicit operator AssetRef<T>(AssetLocation location) => new(null, location);

    public void Prewarm() => StartLoad();

    /// <summary>Unlike a plain load it fails where the asset does not exist: whoever names a need cannot do without it.</summary>
    public async Task<T> LoadAsync()
    {
        var op = StartLoad() ?? throw new InvalidOperationException("an empty ref names no asset");
        return await op ?? throw new KeyNotFoundException($"The {typeof(T).Name} {this} is needed, but no bundle holds it.");
    }

    /// <summary>Gives back what <see cref="LoadAsync"/> gave. Assets of bundles stay loaded.</summary>
    public void Release(T loaded) => Released?.Invoke(loaded);

    /// <summary>Lets tests see releases, which leave no other trace.</summary>
    internal static event Action<T>? Released;

    public override string ToString() => _location?.ToString() ?? _address?.Name() ?? "none";

    IAssetOp<T>? StartLoad() =>
        _location is { } location ? B.Load<T>(location) : _address is { } address ? B.Load<T>(address) : null;
}
