namespace Lanternloft.Foundation;

/// <summary>An asset that is loaded at its first use and kept from then on.</summary>
public sealed class BundledAssetHandle(Address address)
{
    BundledAssetHandleCore<Asset> _core;

    public bool IsLoaded => _core.IsLoaded;

    /// <summary>A handle that is already loading.</summary>
    public static BundledAssetHandle Load(Address address)
    {
        var handle = new BundledAssetHandle(address);
        handle.Prewarm();
        return handle;
    }

    public void Prewarm()
    {
        if (_core.IsEmpty) _core = BundledAssetHandleCore<Asset>.Load(address);
    }

    /// <inheritdoc cref="BundledAssetHandleCore{T}.Get"/>
    public Asset? Get()
    {
        Prewarm();
        return _core.Get();
    }

    public Task<Asset?> GetAsync()
    {
        Prewarm();
        return _core.GetAssetAsync();
    }

    public override string ToString() => _core.IsEmpty ? $"Empty={address.Name()}" : _core.ToString();
}
