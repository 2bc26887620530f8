using Lanternloft.Downloads;

namespace Lanternloft.Tests.Downloads;

[Collection(typeof(SharedState))]
public sealed class CacheUpkeepTests : IDisposable
{
    readonly Origin _origin = new();

    ContentStore Store => _origin.Store;

    public void Dispose() => _origin.Dispose();

    [Theory]
    [InlineData("00000000000000ff.astc.gz", 255)]
    [InlineData("00000000000000FF.ogg", 255)]
    [InlineData("00000000000000ff.OGG", 0)]
    [InlineData("00000000000000zz.ogg", 0)]
    [InlineData(" 0000000000000ff.ogg", 0)]
    [InlineData("00000000000000ff.ogg.part", 0)]
    [InlineData("ff.ogg", 0)]
    public void Content_is_known_by_its_name(string name, ulong hash) =>
        Assert.Equal((hash != 0, hash), (ContentFile.IsContentName(name, out ulong found), found));

    [Fact]
    public void The_sweep_deletes_only_content_that_is_no_longer_needed()
    {
        ContentFile landed = _origin.Publish(), member = _origin.Publish(), begun = _origin.Publish(), old = _origin.Publish();
        _origin.Sync(landed, member, old);
        string[] kept = [Store.PartPath(begun), Path.Combine(Store.CacheDir, "notes.txt")];
        foreach (string path in kept.Append(Store.PartPath(landed)).Append(Store.PartPath(old))) File.WriteAllText(path, "x");

        Assert.Equal(3, Store.Sweep([landed, _origin.PublishPack([member, landed]), begun]));

        string[] left = [.. kept, Store.CachePath(landed), Store.CachePath(member)];
        Assert.Equal(left.Order(), Directory.GetFiles(Store.CacheDir).Order());
    }

    [Fact]
    public void Nothing_touches_a_file_that_is_being_downloaded()
    {
        ContentFile file = _origin.Publish();
        _origin.Server.Faults.Add(new() { CutAfter = 400, Stalls = true });
        Task sync = Store.SyncAsync([file]);
        _origin.Frames.StepUntil(() => Store.PartBytes(file) == 400);

        Assert.Equal((0, false, false), (Store.Sweep([]), Store.Forget(file), Store.Cut(file, 1)));

        _origin.Server.Stop();
        _origin.Frames.Finish(sync);
        Assert.Equal(400, Store.PartBytes(file));
    }

    [Theory]
    [InlineData(1_000_000, 999)]
    [InlineData(-5, 0)]
    public void A_cut_file_is_never_whole_and_comes_back(long bytes, long kept)
    {
        ContentFile file = _origin.Publish();
        _origin.Sync(file);

        Assert.True(Store.Cut(file, bytes));
        Assert.Equal((false, kept), (Store.IsHere(file), Store.PartBytes(file)));

        _origin.Sync(file);
        _origin.AssertCached(file);
    }
}
