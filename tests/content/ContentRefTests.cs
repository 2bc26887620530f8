using System.Diagnostics.CodeAnalysis;
using Lanternloft.Baker;
using Lanternloft.Content;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public sealed class ContentRefTests : IDisposable
{
    static readonly ContentFile _file = new(0xAB, 1, ContentExt.AstcGz, Embedded: false);
    static readonly DownloadedTexture _sharper = new("Atlas", PixelFormat.Rgba8, 2, _file with { Ext = ContentExt.TexGz });
    static readonly AssetRef<Texture> _bundled = AddressUtils.Of("Small");

    readonly Frames _frames = new();
    readonly TestBake _bake = new(new TextureStep());
    readonly Store _store = new();

    public ContentRefTests()
    {
        _bake.UseAsGameAssets();
        ContentRefs.Store = _store;
    }

    public void Dispose()
    {
        ContentRefs.Store = null;
        _frames.Dispose();
        _bake.Dispose();
    }

    [Fact]
    public void Releasing_the_bundled_stand_in_leaves_the_leases_of_others_alone()
    {
        AssetRef<Texture> picture = _bundled.Downloaded(_file);
        Texture early = _frames.Finish(picture.LoadAsync());
        _store.HasFile = true;
        Texture late = _frames.Finish(picture.LoadAsync());
        Assert.Equal(("Small", "Large"), (early.Name, late.Name));

        picture.Release(early);
        Assert.Equal(1, _store.Leases);

        picture.Release(late);
        Assert.Equal(0, _store.Leases);
    }

    [Fact]
    public void A_damaged_file_is_forgotten_and_the_bundled_texture_shown()
    {
        (_store.HasFile, _store.IsDamaged) = (true, true);

        Assert.Equal("Small", _frames.Finish(_bundled.Downloaded(_file).LoadAsync()).Name);
        Assert.False(_store.HasFile);
    }

    [Fact]
    public void A_readable_atlas_is_filled_once_its_file_is_there()
    {
        AssetRef<Sprite> icon = ((AssetRef<Sprite>)AddressUtils.Of("Icon")).FilledFrom(_sharper);
        Sprite sprite = _frames.Finish(icon.LoadAsync());
        sprite.Texture.Recreate(1, 1, PixelFormat.Rgba8);
        _frames.Finish(icon.LoadAsync());
        Assert.Null(_store.Filled);

        _store.HasFile = true;
        _frames.Finish(icon.LoadAsync());

        Assert.Same(sprite.Texture, _store.Filled);
    }

    [Fact]
    public void A_file_that_cannot_serve_is_refused_at_once()
    {
        Assert.Throws<InvalidOperationException>(() => _bundled.Downloaded(_file).Downloaded(_file));
        Assert.Throws<InvalidOperationException>(() => default(AssetRef<Texture>).Downloaded(_file));
        Assert.Throws<NotSupportedException>(() => _bundled.Downloaded(_sharper.File));
        Assert.Throws<NotSupportedException>(() => _bundled.FilledFrom(_sharper));
    }

    sealed class TextureStep : IBakeStep
    {
        public IEnumerable<BakeJob> Plan(SourceTree sources) => [new("textures", Bake)];

        static void Bake(BakeContext context)
        {
            var small = new Texture(1, 1) { Name = "Small" };
            context.Add(small);
            context.Add(new Sprite(small) { Name = "Icon" });
        }
    }

    sealed class Store : IContentTextures
    {
        readonly Texture _shared = new(2, 2) { Name = "Large" };

        public bool HasFile { get; set; }

        public bool IsDamaged { get; set; }

        public int Leases { get; private set; }

        public Texture? Filled { get; private set; }

        public bool TryResolve(ContentFile file, [NotNullWhen(true)] out string? path) =>
            (path = HasFile ? file.Name : null) != null;

        public void Forget(ContentFile file) => HasFile = false;

        public Task<Texture> LoadAsync(ContentFile file, string path)
        {
            if (IsDamaged) throw new InvalidDataException();

            Leases++;
            return Task.FromResult(_shared);
        }

        public void Release(ContentFile file, Texture texture) => Leases--;

        public Task FillOrLogAsync(Texture shipped, DownloadedTexture sharper, string path) => Task.FromResult(Filled = shipped);
    }
}
