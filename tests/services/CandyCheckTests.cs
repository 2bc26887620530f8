using System.Security.Cryptography;
using Lanternloft.Services;
using Lanternloft.Wire;

namespace Lanternloft.Tests.Services;

[Collection(typeof(SharedState))]
public sealed class CandyCheckTests : IDisposable
{
    readonly Frames _frames = new();
    readonly TempFolder _data = new();
    readonly ECDsa _key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    readonly IDisposable _folders;
    readonly LoopbackServer _server;
    string _answer = LoopbackServer.Answer(200);
    Action? _beforeAnswer;   // on the server's thread

    public CandyCheckTests()
    {
        _folders = Folders.Open(_data.Path);
        _server = new(_ =>
        {
            _beforeAnswer?.Invoke();
            return _answer;
        });
        ServiceSettings.Current = new()
        {
            TesterServer = _server.Url,
            TesterPublicKey = Convert.ToBase64String(_key.ExportSubjectPublicKeyInfo()),
        };
    }

    public enum Said { Approval, JustOk, ApprovalOfAnother, ApprovalByAnother, Redirect, NotYet }

    string Approval => LoopbackServer.Answer(200, TesterApproval.Sign(Platform.Facts.DeviceId, _key));

    public void Dispose()
    {
        ServiceSettings.Current = new();
        foreach (IDisposable part in new IDisposable[] { _server, _folders, _key, _data, _frames }) part.Dispose();
    }

    [Theory]
    [InlineData(Said.Approval)]
    [InlineData(Said.JustOk)]
    [InlineData(Said.ApprovalOfAnother)]
    [InlineData(Said.ApprovalByAnother)]
    [InlineData(Said.Redirect)]
    [InlineData(Said.NotYet)]
    public void An_enrolled_device_is_approved_only_by_the_servers_signature_over_its_own_id(Said said)
    {
        (bool IsEnrolling, CandyCheck.State Stored) meanwhile = default;
        _beforeAnswer = () => meanwhile = (CandyCheck.IsEnrolling(), CandyCheck.GetCachedState());
        _frames.Finish(CandyCheck.RequestEnrollAsync());
        Assert.Equal((true, CandyCheck.State.State0), meanwhile);
        Assert.Matches($@"^GET /e\?m=\S+&i={Platform.Facts.DeviceId}&n=\S+&v=\S+ HTTP", Assert.Single(_server.Requests));

        string approval = Approval;
        using var elsewhere = new LoopbackServer(_ => approval);
        using var otherKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        _answer = said switch
        {
            Said.Approval => approval,
            Said.JustOk => LoopbackServer.Answer(200, "<html>Welcome to our hotel!"),
            Said.ApprovalOfAnother => LoopbackServer.Answer(200, TesterApproval.Sign("another", _key)),
            Said.ApprovalByAnother => LoopbackServer.Answer(200, TesterApproval.Sign(Platform.Facts.DeviceId, otherKey)),
            Said.Redirect => LoopbackServer.Answer(302, header: $"Location: {elsewhere.Url}"),
            _ => LoopbackServer.Answer(404),
        };

        bool isApproved = _frames.Finish(CandyCheck.CheckApprovedAsync());

        Assert.Equal(said == Said.Approval, isApproved);
        Assert.Equal((isApproved, !isApproved), (CandyCheck.IsApproved(), CandyCheck.IsPending()));
    }

    [Fact]
    public void Without_the_servers_key_nobody_is_asked_or_approved()
    {
        ServiceSettings.Current = ServiceSettings.Current with { TesterPublicKey = null };

        Assert.False(_frames.Finish(CandyCheck.CheckApprovedAsync()));
        Assert.Empty(_server.Requests);
    }

    [Fact]
    public void A_reset_voids_the_approval_that_is_on_its_way()
    {
        using ManualResetEventSlim reset = new();
        (_answer, _beforeAnswer) = (Approval, reset.Wait);
        Task<bool> query = CandyCheck.CheckApprovedAsync();

        CandyCheck.Reset();
        reset.Set();

        Assert.False(_frames.Finish(query));
        Assert.True(CandyCheck.NeedRequestEnroll());
    }

    [Theory]
    [InlineData(1.0, 2)]
    [InlineData(1.25, 0)]
    public void The_pattern_counts_after_stray_taps_but_not_with_pauses(double gap, int completions)
    {
        var sequence = new CandySequence();
        byte[] taps = [2, 1, 1, .. CandySequence.Pattern, .. CandySequence.Pattern];

        Assert.Equal(completions, taps.Where((place, at) => sequence.Tap(place, at * gap)).Count());
    }
}
