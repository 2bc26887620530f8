namespace Lanternloft.Foundation;

public static class AssetOp
{
    /// <summary>Lets tests fail a load: it is asked with the asset's name when the load ends.</summary>
    internal static Func<string, Exception?>? Fault { get; set; }

    /// <summary>An operation that is already done.</summary>
    public static IAssetOp<T> FromResult<T>(T? result) where T : Asset => new AssetOp<T>(result);
}

/// <summary>Waits first for its bundles, then for the asset.</summary>
sealed class AssetOp<T> : IAssetOp<T> where T : Asset
{
    readonly BundlesImpl? _bundles;
    readonly AssetSpot _spot;
    AssetLoad<T>? _load;
    Action<T?>? _onComplete;
    T? _result;
    bool _isDone;

    public AssetOp(T? result) => (_result, _isDone) = (result, true);

    public AssetOp(BundlesImpl bundles, AssetSpot spot)
    {
        (_bundles, _spot) = (bundles, spot);
        bundles.LoadingNow += FinishIfAffected;
        bundles.Loader.ResolveAsync(spot.Bundle, OnBundleResolved);
    }

    public Exception? Error { get; private set; }

    public bool TryGetResult(out T? result)
    {
        result = _result;
        return _isDone;
    }

    public T? WaitForCompletion()
    {
        if (_isDone) return _result;

        _bundles!.Loader.CompleteResolveImmediate(_spot.Bundle);
        _load?.Finish();
        return _result;
    }

    public void AddOnComplete(Action<T?> callback)
    {
        if (_isDone) callback(_result);
        else _onComplete += callback;
    }

    public override string ToString() =>
        _isDone ? $"AssetOp:{_result?.ToString() ?? "none"} (Loaded)" : $"AssetOp:{_spot.AssetName} (Loading)";

    void FinishIfAffected(AssetSpot wanted)
    {
        bool waitsForSameBundle = _load is null && wanted.Bundle == _spot.Bundle;
        if (wanted == _spot || waitsForSameBundle) WaitForCompletion();
    }

    void OnBundleResolved(Exception? error)
    {
        if (error is not null)
        {
            Complete(null, error);
            return;
        }

        _load = _bundles!.Loader.GetResolvedBundle(_spot.Bundle).LoadAsync<T>(_spot.AssetName);
        _load.Completed += load => Complete(load.Error is null ? load.Result : null, load.Error);
    }

    void Complete(T? result, Exception? error)
    {
        if (AssetOp.Fault?.Invoke(result?.Name ?? _spot.AssetName) is { } fault) (result, error) = (null, fault);

        (_result, _isDone, _load) = (result, true, null);
        _bundles!.LoadingNow -= FinishIfAffected;
        if (error is not null) _bundles.Report(error);
        if (error is not KeyNotFoundException) Error = error;

        _onComplete.InvokeEach(result);
        _onComplete = null;
    }
}
