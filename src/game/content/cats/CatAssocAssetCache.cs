using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>
/// One asset for each cat, loaded at most once and kept for good. One that is missing or damaged is logged once and stays none:
/// it ends every wait as if it had come.
/// </summary>
public sealed class CatAssocAssetCache<T> where T : Asset
{
    readonly AssetBundleMajor _bundleMajor;
    readonly IAssetOp<T>?[] _cache = new IAssetOp<T>?[CatUtils.All.Count];

    public CatAssocAssetCache(AssetBundleMajor bundleMajor)
    {
        _bundleMajor = bundleMajor;

        // Without frames, a running load would never end.
        FrameLoop.Stopped += () => Array.Clear(_cache);
    }

    public AssetLocation Locate(CatType cat) => AssetIndexUtils.Locate(_bundleMajor, cat.Idx(), index: 0);

    /// <summary>Starts no load.</summary>
    public bool IsLoaded(CatType cat) => _cache[cat.Idx()] is { } load && load.TryGetResult(out T? asset) && asset is not null;

    /// <returns>Whether it is still on its way.</returns>
    public bool Queue(CatType cat) => !InternalLoad(cat).IsDone();

    /// <returns>Whether any is still on its way.</returns>
    public bool Queue(CatMask cats)
    {
        bool isPending = false;
        foreach (CatType cat in cats) isPending |= Queue(cat);
        return isPending;
    }

    /// <summary>Finishes the load now if it has to.</summary>
    public T? Get(CatType cat) => InternalLoad(cat).WaitForCompletion();

    public async Task LoadAsync(CatMask cats)
    {
        while (Queue(cats)) await Wait.Frame();
    }

    IAssetOp<T> InternalLoad(CatType cat) => _cache[cat.Idx()] ??= B.Load<T>(Locate(cat));
}
