using Lanternloft.Accounts;
using static Lanternloft.Tests.Accounts.SyncStage;

namespace Lanternloft.Tests.Accounts;

[Collection(typeof(SharedState))]
public sealed class SyncCodeTests : IDisposable
{
    readonly Frames _frames = new();
    readonly FakeCloud _cloud = new();
    readonly CloudSyncCodeStore _codes;

    public SyncCodeTests() => _codes = new(_cloud);

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Callers_share_the_request_of_their_account_only_while_it_runs()
    {
        _cloud.Hold();
        Task own = _codes.RequestCodeAsync(Own, []);
        Assert.Same(own, _codes.RequestCodeAsync(Own, []));
        Task other = _codes.RequestCodeAsync(Other, []);
        _cloud.Release();

        _frames.Finish(Task.WhenAll(own, other));
        _frames.Finish(_codes.RequestCodeAsync(Other, []));

        Assert.Equal(3, _cloud.Requests.Count);
    }

    [Theory]
    [InlineData(HttpResult.NetworkError, SyncCodeIssue.NetworkError)]
    [InlineData(HttpResult.ClientRejected, SyncCodeIssue.Rejected)]
    [InlineData(HttpResult.NoContent, SyncCodeIssue.ServerError)]
    [InlineData(HttpResult.ServerError, SyncCodeIssue.ServerError)]
    public void A_code_lives_for_a_minute_whatever_the_devices_clock_says_and_later_requests_fail_with(
        HttpResult failure, SyncCodeIssue issue)
    {
        using var clock = new FixedClock();
        SyncCodeOutcome issued = _frames.Finish(_codes.RequestCodeAsync(Own, []));
        _cloud.Failures.Enqueue(failure);

        Assert.Equal(new(issue), _frames.Finish(_codes.RequestCodeAsync(Own, [])));

        _frames.Pass(59.5);
        clock.Advance(3600);
        Assert.True(_codes.TryGetCachedCode(Own, out var code, out StandardTime until) && !_codes.IsCodeAlive(Other));
        Assert.Equal((issued.Code!.Value.Code, Chrono.Now().AddSec(1)), (code, until));
        clock.Advance(-7200);
        _frames.Pass(1);
        Assert.False(_codes.TryGetCachedCode(Own, out _, out _));
    }
}
