using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;
using static Lanternloft.Features.ReferralCodeVerificationResult;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class InviteTests
{
    const LanternCode Code = (LanternCode)12345;

    readonly List<string> _asked = [];

    [Theory]
    [InlineData("9", Success)]
    [InlineData("false", InvalidCode)]
    [InlineData("7", InvalidCode)]
    [InlineData("8", AlreadyRegistered)]
    [InlineData("False", NetworkError)]
    [InlineData("", NetworkError)]
    [InlineData(null, NetworkError)]
    public async Task A_code_counts_when_it_is_a_new_friends(string? answer, ReferralCodeVerificationResult expected)
    {
        UserData player = UserData.Newb(GameDate.Today());
        player.PlayId = (PlayId)7;
        player.Referral.Add((PlayId)8);

        Assert.Equal(expected, (await ReferralCodeUtils.VerifyCodeAsync(Answering(answer), Code, player)).Result);
        player.Referral.ForceFull();
        Assert.Equal(ConstellationComplete, (await ReferralCodeUtils.VerifyCodeAsync(Answering(answer), Code, player)).Result);
        Assert.Equal(["https://loft/is_code_valid?code=12345"], _asked);
    }

    [Fact]
    public void One_code_is_fetched_and_kept_for_a_quarter_of_an_hour()
    {
        using var stage = new Stage(100, 100);
        using var clock = new FixedClock();
        UserPref pref = UserPref.Transient();
        pref.LastReferralCode.Value = "12:x";
        var answer = new TaskCompletionSource<HttpReply>();
        var store = new ReferralCodeStore((PlayId)7, pref, Sending(answer.Task));

        var (first, second) = (store.GetCodeAsync(), store.GetCodeAsync());
        answer.SetResult(Reply("12345"));

        Assert.Equal((Code, Chrono.Now().AddSec(900)), stage.Finish(first));
        Assert.Equal(stage.Finish(first), stage.Finish(second));
        Assert.Equal(["https://loft/generate_code?userId=7"], _asked);
        var later = new ReferralCodeStore((PlayId)7, pref, Answering(null));
        clock.Advance(-1);
        Assert.False(later.TryGetCachedCode(out _, out _));
        clock.Advance(900);
        Assert.True(later.TryGetCachedCode(out _, out _));
        clock.Advance(1);
        Assert.Null(stage.Finish(later.GetCodeAsync()));
    }

    [Fact]
    public async Task The_server_names_a_codes_owner_to_every_friend_but_limits_guesses()
    {
        using var server = new TestServer();
        var api = new ReferralApi(server.Settings.ReferralServer, TestServer.SendPatiently);
        LanternCode code = (await api.GenerateCodeAsync((PlayId)uint.MaxValue))!.Value;

        for (int friend = 0; friend < 2; friend++) Assert.Equal((true, (PlayId)uint.MaxValue), await api.IsCodeValidAsync(code));
        for (int guess = 0; guess < 10; guess++) Assert.Equal((true, null), await api.IsCodeValidAsync(code + 1));
        Assert.Equal((false, null), await api.IsCodeValidAsync(code));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void A_refused_booking_can_be_sent_again_and_then_pays_once(int friendsBefore)
    {
        using var server = new TestServer();
        ServiceSettings.Current = server.Settings;
        using var disconnect = new Undo(() => ServiceSettings.Current = new());
        using var stage = new HomeStage(Players.At($"TutorialDone true; FriendsAt {friendsBefore}"));
        Http.LeastTimeout = InputScript.RealPatience;   // until the stage ends
        Pencil before = stage.Player.PencilState.Pencil;
        var api = new ReferralApi(server.Settings.ReferralServer, TestServer.SendPatiently);
        LanternCode code = stage.Finish(api.GenerateCodeAsync((PlayId)77))!.Value;

        stage.Get<PopupStack>().OpenAsync(Address.InviteLobbyPopup).Forget();
        stage.Walk(["tap EnterCodeButton", .. $"{(uint)code:00000}".Select(digit => $"tap Keypad/{digit}")]);
        stage.Get<ITransactor>().Begin(TransactionType.ReferralAddReferee);
        stage.Walk("patience 2000", "tap SubmitButton", "expect later");
        stage.Get<ITransactor>().Abort();
        stage.Walk("patience 2000", "tap SubmitButton", "see InviteCallLongtake", "patience 20", "gone InviteLobbyPopup",
            "tap ClaimButton", "gone InviteCallLongtake");
        stage.StepUntil(() => stage.Get<PopupStack>().Frames is []);

        Assert.Equal(friendsBefore + 1, stage.Player.Referral.Count);
        Assert.Equal(friendsBefore == 4, stage.Player.TowerSkinInven.Has(TowerSkinKey.Space));
        Assert.Equal(friendsBefore == 0 ? before + GameConfig.Referral_RewardPencil_1 : before, stage.Player.PencilState.Pencil);
    }

    [Fact]
    public void The_call_cannot_get_stuck() => new FlowBreaker(async stage =>
    {
        await stage.Scopes.Home.Instantiate<InviteRewardFlow>().RunAsync(Code, (PlayId)77);
        PopupStack popups = stage.Get<PopupStack>();
        await Wait.Until(() => popups.Frames is [], stage.Get<ScopeCancellation>().Token);
    }, "ClaimButton")
    {
        Expect = AssertPencilsAreCounted,
    }.Run();

    [Fact]
    public void A_call_that_is_cut_short_still_counts_its_pencils()
    {
        using var stage = new HomeStage();
        stage.Step(3);
        stage.Finish(stage.Scopes.Home.Instantiate<InviteRewardFlow>().RunAsync(Code, (PlayId)77));

        Scenes.Find<InviteCallLongtake>()!.SceneObject.ExitUnlessLeft();

        AssertPencilsAreCounted(stage);
    }

    static void AssertPencilsAreCounted(HomeStage stage)
    {
        stage.Pass(seconds: 3);
        Assert.Equal<int>(stage.Player.PencilState.Pencil.Value, stage.Get<DisplayValues>().Pencil.Value);
    }

    static HttpReply Reply(string? text) =>
        text is null ? new(HttpEnd.ConnectionError) : new(HttpEnd.Success) { Bytes = System.Text.Encoding.UTF8.GetBytes(text) };

    ReferralApi Answering(string? text) => Sending(Task.FromResult(Reply(text)));

    ReferralApi Sending(Task<HttpReply> reply) => new("https://loft/", (call, _) =>
    {
        _asked.Add(call.Url);
        return reply;
    });
}
