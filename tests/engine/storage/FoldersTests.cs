namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class FoldersTests : IDisposable
{
    readonly TempFolder _folder = new();

    [Theory]
    [InlineData("caches/game", "caches/game")]
    [InlineData("a file", "data/cache")]
    [InlineData("/proc", "data/cache")]     // not even root can write there
    public void A_cache_folder_that_cannot_be_written_gives_way_to_one_inside_the_data_folder(string chosen, string used)
    {
        _folder.Write("a file", "");
        using var log = new LogCapture();

        using var folders = Folders.Open(_folder["data"], _folder[chosen]);

        Assert.Equal(_folder[used], Folders.Cache);
        Assert.Empty(Directory.GetFileSystemEntries(Folders.Cache));
        Assert.Equal(chosen == used ? 0 : 1, log.Entries.Count);
    }

    public void Dispose() => _folder.Dispose();
}
