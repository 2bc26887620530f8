using System.IO.Compression;
using Lanternloft.Downloads;

namespace Lanternloft.Tests.Downloads;

[Collection(typeof(SharedState))]
public sealed class ContentTextureTests : IDisposable
{
    const int BlockBytes = 128;

    static readonly TextureShape _shape = new(24, 12, PixelFormat.Astc6x6);

    readonly Frames _frames = new();
    readonly TempFolder _cache = new();
    readonly ContentStore _store;
    readonly Texture _shipped = new(12, 6) { Name = "Shipped for a fill" };
    readonly List<Texture> _filled = [];
    ulong _files;

    public ContentTextureTests()
    {
        _store = new(origin: null, _cache.Path, package: null);
        ContentTextureFill.Filled += _filled.Add;
    }

    public void Dispose()
    {
        ContentTextureFill.Filled -= _filled.Add;
        _shipped.DestroyNow();
        _frames.Dispose();
        _cache.Dispose();
    }

    [Fact]
    public void Loads_of_one_file_share_a_texture_which_outlasts_its_leases()
    {
        ContentFile file = Picture();
        Texture[] both = _frames.Finish(Task.WhenAll(LoadAsync(file), LoadAsync(file)));
        Assert.Same(both[0], both[1]);
        Assert.Equal((_shape, file.Name, false), (TextureShape.Of(both[0]), both[0].Name, both[0].IsReadable));

        foreach (Texture texture in both) ContentTexture.Release(file, texture);
        Assert.Throws<InvalidOperationException>(() => ContentTexture.Release(file, both[0]));

        File.Delete(_store.CachePath(file));
        Assert.Same(both[0], _frames.Finish(LoadAsync(file)));
        AppEvents.RaiseLowMemory();
        Assert.True(both[0].IsAlive());
    }

    [Fact]
    public void The_texture_that_was_released_longest_ago_makes_room_and_can_be_loaded_anew()
    {
        ContentFile[] files = [.. Enumerable.Range(0, ContentTexture.MostKept + 1).Select(_ => Picture())];
        Texture[] textures = _frames.Finish(Task.WhenAll(files.Select(LoadAsync)));

        foreach (var (file, texture) in files.Zip(textures)) ContentTexture.Release(file, texture);

        Assert.Same(textures[0], Assert.Single(textures, texture => !texture.IsAlive()));
        Assert.True(_frames.Finish(LoadAsync(files[0])).IsAlive());
    }

    [Theory]
    [InlineData(0, 0, BlockBytes, "not an .astc file")]
    [InlineData(5, 5, BlockBytes, "a 6x5 block")]
    [InlineData(7, 0, BlockBytes, "a 0x12 header, past what its file holds")]
    [InlineData(8, 64, BlockBytes, "a 16408x12 header, past what its file holds")]
    [InlineData(11, 63, BlockBytes, "a 24x16140 header, past what its file holds")]
    [InlineData(6, 1, BlockBytes - 1, "ends at 143 of 144 bytes")]
    [InlineData(6, 1, BlockBytes + 1, "more than its header's 128 bytes of blocks")]
    public void A_damaged_picture_fails_each_of_its_loads(int at, byte value, int blockBytes, string complaint)
    {
        byte[] content = [.. AstcFile.HeaderOf(_shape), .. new byte[blockBytes]];
        content[at] = value;
        ContentFile file = Cached(ContentExt.AstcGz, Gzip(content));

        foreach (Task load in new[] { LoadAsync(file), LoadAsync(file) })
            Assert.EndsWith(complaint, Assert.Throws<InvalidDataException>(() => _frames.Finish(load)).Message);
    }

    [Fact]
    public void Only_picture_files_on_the_disk_are_loaded()
    {
        Assert.Throws<NotSupportedException>(() => _frames.Finish(LoadAsync(Sharper(BlockBytes).File)));
        Assert.Throws<NotSupportedException>(() => _frames.Finish(ContentTexture.LoadAsync(Picture(), "http://localhost/a")));
    }

    [Fact]
    public void Of_fills_that_overlap_the_first_that_fits_is_the_only_one()
    {
        using var log = new LogCapture();

        _frames.Finish(Task.WhenAll(FillAsync(Sharper(1)), FillAsync(Sharper(BlockBytes)), FillAsync(Sharper(2))));

        Assert.Equal((_shape, false), (TextureShape.Of(_shipped), _shipped.IsReadable));
        Assert.Equal([_shipped], _filled);
        log.AssertOnly("1 bytes for a texture of 128");
    }

    [Theory]
    [InlineData(BlockBytes + 1, true, "more bytes for a texture of 128")]
    [InlineData(BlockBytes - 1, true, "127 bytes for a texture of 128")]
    [InlineData(BlockBytes, false, "Not gzip - ")]
    public void A_file_that_does_not_fit_is_logged_and_forgotten(int length, bool isGzip, string complaint)
    {
        using var log = new LogCapture();
        DownloadedTexture sharper = Sharper(length, isGzip);

        _frames.Finish(FillAsync(sharper));

        log.AssertOnly(complaint);
        Assert.Equal((12, true, false), (_shipped.Width, _shipped.IsReadable, _store.IsHere(sharper.File)));
        Assert.Empty(_filled);
    }

    [Fact]
    public void A_texture_that_is_destroyed_under_its_fill_ends_it_quietly()
    {
        using var log = new LogCapture();
        Task fill = FillAsync(Sharper(BlockBytes));

        _shipped.DestroyNow();
        _frames.Finish(fill);

        Assert.Empty(_filled);
        Assert.Empty(log.Messages);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_loaded_texture_waits_for_a_file_that_is_missing_or_was_damaged(bool isDamaged)
    {
        using var log = new LogCapture();
        DownloadedTexture sharper = Sharper(BlockBytes);
        string path = _store.CachePath(sharper.File);
        File.Move(path, _cache["on its way"]);
        if (isDamaged) File.WriteAllBytes(path, new byte[sharper.File.Bytes]);
        var fill = new LoadedTextureFill(_store, [sharper]);

        _frames.Finish(fill.ScanAsync());
        _frames.Finish(fill.LandedAsync());
        Assert.Empty(_filled);

        File.Move(_cache["on its way"], path);
        _frames.Finish(fill.LandedAsync());
        Assert.Equal([_shipped], _filled);
    }

    static byte[] Gzip(byte[] content)
    {
        var file = new MemoryStream();
        using (var packer = new GZipStream(file, CompressionLevel.Optimal)) packer.Write(content);
        return file.ToArray();
    }

    Task<Texture> LoadAsync(ContentFile file) => ContentTexture.LoadAsync(file, FileAddress.Of(_store.CachePath(file)));

    Task FillAsync(DownloadedTexture sharper) => ContentTextureFill.FillOrLogAsync(_store, _shipped, sharper);

    ContentFile Picture() => Cached(ContentExt.AstcGz, Gzip([.. AstcFile.HeaderOf(_shape), .. new byte[BlockBytes]]));

    DownloadedTexture Sharper(int length, bool isGzip = true) => new(
        _shipped.Name, _shape.Format, Downscale: 2, Cached(ContentExt.TexGz, isGzip ? Gzip(new byte[length]) : new byte[length]));

    ContentFile Cached(ContentExt ext, byte[] bytes)
    {
        var file = new ContentFile(++_files, bytes.Length, ext, Embedded: false);
        File.WriteAllBytes(_store.CachePath(file), bytes);
        return file;
    }
}
