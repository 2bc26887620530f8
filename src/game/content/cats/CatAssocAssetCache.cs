using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>
/// One asset for each cat, loaded at most once and kept for good. One that is missing or damaged is logged once and stays none:
/// it ends every wait as if it had come.
/// </summary>
public sealed class CatAssocAssetCache<T> where T : Asset
{
    readonly AssetBundleMajor _bundleMajor;
    readonly Func<T, Texture?> _textureOf;
    readonly IAssetOp<T>?[] _cache = new IAssetOp<T>?[CatUtils.All.Count];

    /// <param name="textureOf">What is sent to the graphics card as the last part of a load.</param>
    public CatAssocAssetCache(AssetBundleMajor bundleMajor, Func<T, Texture?> textureOf)
    {
        (_bundleMajor, _textureOf) = (bundleMajor, textureOf);

        // Without frames, a running load would never end.
        FrameLoop.Stopped += () => Array.Clear(_cache);
    }

    public AssetLocation Locate(CatType cat) => AssetIndexUtils.Locate(_bundleMajor, cat.Idx(), index: 0);

    /// <summary>Starts no load.</summary>
    public bool IsLoaded(CatType cat) => _cache[cat.Idx()] is { } load && load.TryGetResult(out T? asset) && asset is not null;

    /// <returns>Whether it is still on its way.</returns>
    public bool Queue(CatType cat) =>
        !InternalLoad(cat).TryGetResult(out T? asset) || (asset is not null && TextureFeed.IsPending(_textureOf(asset)));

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

    IAssetOp<T> InternalLoad(CatType cat) => _cache[cat.Idx()] ??= StartLoad(cat);

    IAssetOp<T> StartLoad(CatType cat)
    {
        IAssetOp<T> load = B.Load<T>(Locate(cat));
        load.AddOnComplete(asset => TextureFeed.Send(asset is null ? null : _textureOf(asset)));
        return load;
    }
}
