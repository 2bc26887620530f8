using System.Runtime.CompilerServices;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>References to assets of which a better version can be downloaded. Until then they give the bundled one.</summary>
public static class ContentRefs
{
    // TODO: set this to the content store once it exists.
    public static IContentTextures? Store { get; set; }

    /// <summary>The file takes the place of the bundled texture.</summary>
    public static AssetRef<T> Downloaded<T>(this AssetRef<T> bundled, ContentFile file) where T : Asset =>
        file.Ext == ContentExt.AstcGz && new Replacement(file) is IAssetUpgrade<T> upgrade
            ? bundled.With(upgrade)
            : throw new NotSupportedException($"{file}: no content loader for a {typeof(T).Name}");

    /// <summary>The file sharpens the atlas that the bundled sprite or template draws from.</summary>
    public static AssetRef<T> FilledFrom<T>(this AssetRef<T> bundled, DownloadedTexture fills) where T : Asset =>
        fills.File.Ext == ContentExt.TexGz && (typeof(T) == typeof(Template) || typeof(T) == typeof(Sprite))
            ? bundled.With(new Fill<T>(fills))
            : throw new NotSupportedException($"{fills.File}: no SD atlas to fill in a {typeof(T).Name}");

    /// <summary>The low-resolution atlas of a sprite or template, which is known by being readable.</summary>
    public static Texture? SdOf(Asset asset) => SpritesOf(asset).Select(sprite => sprite?.Texture)
        .Where(texture => texture?.IsReadable == true).Distinct().ToArray() switch
    {
        [var one, var other, ..] =>
            throw new InvalidOperationException($"{asset.Name} draws from two SD atlases, {one!.Name} and {other!.Name}"),
        var atMostOne => atMostOne.FirstOrDefault(),
    };

    static IEnumerable<Sprite?> SpritesOf(Asset asset)
    {
        if (asset is not Template template) return [asset as Sprite];

        List<UIImageBase> images = [];
        template.Root.GetAllDown(images, Search.Any);
        return images.Select(image => image.Sprite);
    }

    sealed class Replacement(ContentFile file) : IAssetUpgrade<Texture>
    {
        // The same reference gives the bundled texture now and a leased one later, so only the texture can tell which it is.
        static readonly ConditionalWeakTable<Texture, IContentTextures> _lenders = [];

        public bool Prewarm() => Store?.TryResolve(file, out _) == true;

        public async Task<Texture> LoadAsync(AssetRef<Texture> source)
        {
            if (Store is not { } store || !store.TryResolve(file, out string? path)) return await source.LoadBundledAsync();

            try
            {
                Texture leased = await store.LoadAsync(file, path);
                _lenders.AddOrUpdate(leased, store);
                return leased;
            }
            catch (Exception damage) when (damage is InvalidDataException or IOException)
            {
                store.Forget(file);
                return await source.LoadBundledAsync();
            }
        }

        public void Release(Texture loaded)
        {
            if (_lenders.TryGetValue(loaded, out IContentTextures? store)) store.Release(file, loaded);
        }

        public string Describe(string bundled) => $"{file} (else {bundled})";

        public override string ToString() => file.Name;
    }

    sealed class Fill<T>(DownloadedTexture fills) : IAssetUpgrade<T> where T : Asset
    {
        public bool Prewarm() => false;

        public async Task<T> LoadAsync(AssetRef<T> source)
        {
            T asset = await source.LoadBundledAsync();
            if (SdOf(asset) is { } atlas && Store is { } store && store.TryResolve(fills.File, out string? path))
                await store.FillOrLogAsync(atlas, fills, path);
            return asset;
        }

        /// <summary>The atlas stays sharp for whoever shows it next.</summary>
        public void Release(T loaded) { }

        public string Describe(string bundled) => $"{bundled} (filled from {fills.File})";

        public override string ToString() => fills.File.Name;
    }
}
