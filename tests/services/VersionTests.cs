using Lanternloft.Services;

namespace Lanternloft.Tests.Services;

[Collection(typeof(SharedState))]
public sealed class VersionTests
{
    [Theory]
    [InlineData("1.4.202", 0x01040202u, "1.4.202")]
    [InlineData("3.7.10X", 0x03070101u, "3.7.101")]
    [InlineData("255.1002", 0xFF0A0002u, "255.10.002")]
    public void A_version_name_packs_into_a_number_that_compares(string name, uint value, string shown)
    {
        var version = FullVersion.Parse(name);

        Assert.Equal((value, shown), (version.Value, version.ToString()));
        Assert.True(version < (version.Base with { Revision = 3 }).ToFull(AppStoreType.Plain));
    }

    [Theory]
    [InlineData("1.256.002", typeof(ArgumentOutOfRangeException))]
    [InlineData("1.2.3.402", typeof(FormatException))]
    [InlineData("1.2.303", typeof(NotImplementedException))]
    public void A_wrong_version_name_is_refused(string name, Type error) => Assert.Throws(error, () => FullVersion.Parse(name));

    [Fact]
    public void The_remote_switches_are_fetched_until_they_have_come_once()
    {
        using var frames = new Frames();
        var answers = new Queue<string>(
            [LoopbackServer.Answer(500), LoopbackServer.Answer(200, """{"DirectBannerRefreshSec":45}""")]);
        using var server = new LoopbackServer(_ => answers.Dequeue());
        Assert.True(VersionConfigFetcher.FetchAsync().IsCompletedSuccessfully);
        try
        {
            ServiceSettings.Current = new() { FileHost = server.Url };

            Assert.Null(frames.Finish(VersionConfigFetcher.FetchAsync()));
            Assert.Equal(45, frames.Finish(VersionConfigFetcher.FetchAsync())?.DirectBannerRefreshSec);
            Assert.Same(VersionConfigFetcher.Cached, frames.Finish(VersionConfigFetcher.FetchAsync()));
        }
        finally
        {
            (ServiceSettings.Current, VersionConfigFetcher.Cached) = (new(), null);
        }
    }
}
