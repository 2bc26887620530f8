namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class PlatformTests : IDisposable
{
    readonly Frames _frames = new();
    readonly LogCapture _log = new();

    [Fact]
    public void A_packaged_file_that_cannot_be_read_is_named()
    {
        using var folder = new TempFolder();

        Assert.Equal("ok"u8, FS.PlatformReadBytes(FileAddress.Of(folder.Write("en.bin", "ok"))));
        // This name was never written to the folder; the exception has to carry its full path.
        Assert.Contains(folder["de.bin"], Assert.Throws<IOException>(() => FS.PlatformReadBytes(folder["de.bin"])).Message);
    }

    /// <summary>
    /// The fragment is cut at the first '#' before the length is measured, so 120 letters plus
    /// "#key" get no ellipsis. Only an address that is still longer than 120 is cut and marked.
    /// </summary>
    [Theory]
    [InlineData(120, "#key", 120, "")]
    [InlineData(121, "", 120, "…")]
    [InlineData(5, "#a#b", 5, "")]
    public void A_logged_address_has_no_fragment_and_is_short(int length, string fragment, int kept, string end) =>
        Assert.Equal(new string('a', kept) + end, InAppBrowser.ForLog(new string('a', length) + fragment));

    [Fact]
    public void A_page_falls_back_to_the_browser_whose_failure_is_only_logged()
    {
        // The launcher itself throws, so this also shows that Open lets no exception out to its
        // caller.
        EngineHost.Options = new HostOptions { WebPages = new SystemBrowser(_ => throw new NotSupportedException("Broken.")) };

        InAppBrowser.Open("https://cats.example/");

        Assert.Equal(
            ["No in-app browser, falling back to the browser app - url=https://cats.example/", "NotSupportedException: Broken."],
            _log.Messages);
    }

    [Fact]
    public void The_games_service_is_heard_in_the_next_frame()
    {
        GPGSBridge.Account = new Account();
        ulong confirmed = 0;

        var signIn = GPGSBridge.SignIn(silent: false);
        GPGSBridge.ReportAchievements(ulong.MaxValue, mask => confirmed = mask);
        Assert.Equal((false, 0ul), (signIn.IsCompleted, confirmed));

        Assert.Equal(("p1", "Miso"), _frames.Finish(signIn));
        // All 64 bits must come back, the top one included, which a detour through a signed or
        // narrower number could lose.
        Assert.Equal(ulong.MaxValue, confirmed);
    }

    /// <summary>
    /// A missing error text is replaced by 'no message'. Without an account the bridge makes up its
    /// own error with code -1. Either way the task completes with a pair of nulls instead of
    /// throwing.
    /// </summary>
    [Theory]
    [InlineData(true, "errorCode=4, errorMessage='no message'")]
    [InlineData(false, "errorCode=-1, errorMessage='This device has no games service.'")]
    public void A_failed_sign_in_warns_and_gives_no_player(bool hasService, string reason)
    {
        GPGSBridge.Account = hasService ? new Account() : null;

        Assert.Equal((null, null), _frames.Finish(GPGSBridge.SignIn(silent: true)));
        Assert.Equal([(LogKind.Warning, $"[GPGS] ERROR: SignIn failed: {reason}")], _log.Entries);
    }

    public void Dispose()
    {
        GPGSBridge.Account = null;
        EngineHost.Options = new HostOptions();
        _log.Dispose();
        _frames.Dispose();
    }

    /// <summary>Signs in only when it may ask the player.</summary>
    sealed class Account : IGamesAccount
    {
        public void SignIn(bool silent, Action<(string, string)> onSuccess, Action<(int, string?)> onError)
        {
            if (silent) onError((4, null));
            else onSuccess(("p1", "Miso"));
        }

        public void ShowAchievements() { }

        public void ReportAchievements(ulong mask, Action<ulong> onReported) => onReported(mask);
    }
}
