using Lanternloft.Downloads;
using Lanternloft.Tests.Downloads;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class ClipLoadTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly Origin _origin = new();

    ContentStore Store => _origin.Store;

    public void Dispose()
    {
        _origin.Dispose();
        _log.Dispose();
    }

    [Theory]
    [InlineData(WhenMissing.Silent, false)]
    [InlineData(WhenMissing.AwaitLanding, true)]
    public void Only_a_load_that_waits_gets_a_file_that_lands_later(WhenMissing missing, bool loads)
    {
        ContentFile file = PublishRain();
        using var load = new ContentClipLoad(Store, file, missing);
        _origin.Sync(file);

        Assert.Equal(loads, Settle(load));
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void A_file_that_was_damaged_in_the_cache_is_fetched_again_and_then_plays()
    {
        ContentFile file = PublishRain();
        File.WriteAllBytes(Store.CachePath(file), new byte[file.Bytes]);
        using var load = new ContentClipLoad(Store, file, WhenMissing.Silent);
        Assert.False(Settle(load));

        _origin.Sync(file);

        Assert.True(Settle(load));
        _log.AssertOnly("Refused, as it isn't its name");
    }

    [Fact]
    public void Damage_that_the_decoder_skips_has_the_file_fetched_again_too()
    {
        ContentFile file = PublishRain();
        byte[] damaged = _origin.BytesOf(file);
        damaged[damaged.Length / 2]++;
        File.WriteAllBytes(Store.CachePath(file), damaged);
        using var load = new ContentClipLoad(Store, file, WhenMissing.Silent);
        Assert.True(Settle(load));

        _origin.Frames.StepUntil(() => Store.Owes([file]));
        _origin.Sync(file);

        _origin.AssertCached(file);
    }

    [Fact]
    public void An_undamaged_file_that_is_no_sound_is_tried_twice_and_kept()
    {
        ContentFile file = _origin.Publish();
        _origin.Sync(file);
        double start = Clocks.RealNow;
        using var load = new ContentClipLoad(Store, file, WhenMissing.AwaitLanding);

        Assert.False(Settle(load));

        Assert.True(Clocks.RealNow - start >= 1 && Store.IsHere(file));
        _log.AssertOnly("Refused twice, though it is its name");
    }

    [Fact]
    public void A_load_that_was_disposed_of_keeps_no_clip()
    {
        ContentFile file = PublishRain();
        _origin.Sync(file);
        var load = new ContentClipLoad(Store, file, WhenMissing.AwaitLanding);

        load.Dispose();

        Assert.False(Settle(load));
    }

    ContentFile PublishRain() =>
        _origin.Publish(File.ReadAllBytes(Path.Combine(Folders.Assets, ShippedContent.PathOf(SoundBank.Shipped.Beds[0].File))));

    bool Settle(ContentClipLoad load)
    {
        _origin.Frames.StepUntil(() => load.TryGetClip(out _) || load.IsStalled);
        return load.TryGetClip(out _);
    }
}
