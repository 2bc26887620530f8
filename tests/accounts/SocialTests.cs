using Lanternloft.Accounts;
using Lanternloft.Services;
using static Lanternloft.Tests.Accounts.SyncStage;

namespace Lanternloft.Tests.Accounts;

[Collection(typeof(SharedState))]
public sealed class SocialTests : IDisposable
{
    readonly SyncStage _stage = new();
    readonly SlowPlatform _platform = new();
    readonly PrefStr _cell = new TransientPref().Str("cell");

    FakeCloud Cloud => _stage.Cloud;

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("1abc\n42", true)]
    [InlineData("0abc\n42", false)]
    [InlineData("1\n42", null)]
    [InlineData("1abc\n0", null)]
    [InlineData("1abc", null)]
    public void A_link_record_is_read_or_reported(string stored, bool? isBound)
    {
        _cell.Value = stored;

        Assert.Equal(isBound is { } bound ? new LinkTarget("abc", (Mid)42, bound) : null, new SocialLinkRecord(_cell).Read());
        Assert.Equal(isBound is null ? 1 : 0, _stage.Log.Messages.Count);
    }

    [Fact]
    public void A_pending_link_resumes_at_launch_and_is_tried_at_growing_intervals()
    {
        _stage.LinkRecord.Write(new(Player, Own, IsBound: false));
        for (int i = 0; i < 3; i++) Cloud.Failures.Enqueue(HttpResult.ServerError);

        _stage.Launch();
        _stage.Pass(1 + 2 + 3.8);
        Assert.Equal(3, Cloud.Requests.Count);
        _stage.Pass(0.4);

        Assert.Equal(new(Player, Own, IsBound: true), _stage.LinkRecord.Read());
    }

    [Fact]
    public void The_refusal_of_a_link_that_has_changed_meanwhile_does_not_count()
    {
        SocialLink link = _stage.Launch().Social.Link;
        Cloud.Hold();
        Cloud.Failures.Enqueue(HttpResult.ClientRejected);

        link.ReserveBind(Player, Own);
        link.ReserveBind(Player, Other);
        Cloud.Release();
        _stage.Step();

        Assert.Equal(new(Player, Other, IsBound: true), _stage.LinkRecord.Read());
    }

    [Fact]
    public void A_refused_link_is_dropped_and_never_sent_again()
    {
        Cloud.Failures.Enqueue(HttpResult.ClientRejected);

        _stage.Launch().Social.Link.ReserveBind(Player, Own);
        _stage.Pass(5);

        Assert.Null(_stage.LinkRecord.Read());
        Assert.Single(Cloud.Requests);
    }

    [Theory]
    [InlineData(false, Own, "SocialRepair_Bound")]
    [InlineData(true, Other, "SocialRepair_DivergedForeign")]
    public void A_new_social_id_is_tied_to_the_devices_account_unless_it_has_its_own(bool hasOwn, Mid found, string reported)
    {
        using var spy = new AnalyticsSpy();
        _stage.Connected(Copy.Equal).SignedInTo(Other, Copy.Ahead).LinkRecord.Write(new("former", Own, IsBound: true));
        if (!hasOwn) Cloud.Links.Clear();
        Cloud.Hold();

        Task<FoundAccount?> search = _stage.Launch().Social.FindAccountAsync(canPrompt: true, () => [1]);
        Assert.Equal(["ls2", "ga2"], Cloud.Requests);
        Cloud.Release();

        Assert.Equal(found, _stage.Finish(search)?.Mid);
        Assert.Equal(new(Player, found, IsBound: true), _stage.LinkRecord.Read());
        Assert.Single(spy.Starting(reported));
        Assert.Equal(2, Cloud.Requests.Count);
    }

    [Fact]
    public void No_second_account_is_made_while_the_first_may_still_be_repaired()
    {
        _stage.Connected(Copy.Equal).LinkRecord.Write(new("former", Own, IsBound: true));
        SocialLink link = _stage.Launch().Social.Link;
        Cloud.Failures.Enqueue(HttpResult.NoContent);
        Cloud.Failures.Enqueue(HttpResult.NetworkError);

        Assert.Null(_stage.Finish(link.GetOrCreateAccountAsync(Player, () => [1])));
        Assert.Equal(new(Player, Own), _stage.Finish(link.GetOrCreateAccountAsync(Player, () => [1])));
    }

    [Fact]
    public void Overlapping_callers_share_a_sign_in_and_a_failed_one_can_be_repeated()
    {
        var service = new SocialService(_platform, new(_cell));

        Task<string?>[] refused = [service.AuthAsync(canPrompt: false), service.AuthAsync(canPrompt: true)];
        Assert.Single(_platform.SignIns).SetException(new InvalidOperationException("The service is down."));
        Assert.All(_stage.Finish(Task.WhenAll(refused)), Assert.Null);

        Assert.Equal(Player, SignIn(service));
        Assert.Equal(Player, _stage.Finish(service.AuthAsync(canPrompt: true)));
        Assert.True(service.IsAuthenticated(out _, out string? name) && name == Player && _platform.SignIns.Count == 2);
    }

    [Fact]
    public void Achievements_are_reported_one_batch_at_a_time_until_they_are_confirmed()
    {
        var record = new AchievementReportRecord(_cell);
        record.Add("former", new(0b111));
        var service = new SocialService(_platform, record);

        service.ReportAchievements(new(0b011));
        SignIn(service);
        service.ReportAchievements(new(0b111));
        Assert.Single(_platform.Reports).Confirm(new(0b001));

        Assert.Equal([0b011, 0b110], _platform.Reports.Select(report => (int)report.Sent.GetValue()));
        Assert.Equal("ada\n1", _cell.Value);
    }

    string? SignIn(SocialService service)
    {
        Task<string?> signIn = service.AuthAsync(canPrompt: true);
        _platform.SignIns[^1].SetResult((Player, ""));
        return _stage.Finish(signIn);
    }

    sealed class SlowPlatform : ISocialPlatform
    {
        public List<TaskCompletionSource<(string, string?)?>> SignIns { get; } = [];

        public List<(BitField64 Sent, Action<BitField64> Confirm)> Reports { get; } = [];

        public Task<(string Id, string? Name)?> SignInAsync(bool canPrompt)
        {
            SignIns.Add(new());
            return SignIns[^1].Task;
        }

        public void ReportAchievements(BitField64 completed, Action<BitField64> onConfirmed) =>
            Reports.Add((completed, onConfirmed));
    }
}
