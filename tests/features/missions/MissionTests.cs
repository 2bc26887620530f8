using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.Tests.Features.TowerPlay;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class MissionTests
{
    static readonly MissionKey _second = MissionKey.MainSecond;

    [Fact]
    public void The_very_first_wish_leads_to_the_first_puzzle()
    {
        using HomeStage stage = Home("GoldAt 0");

        stage.TapUntil(() => IsThere("NonogramActivity"), [.. Reading, "PointerGuideLayer/HitArea", "Mission_Regular/Tap"]);

        Assert.True(stage.Player.MissionProgress.IsInProgress(MissionKey.MainFirst));
    }

    [Fact]
    public void Quick_taps_beside_the_one_cat_that_can_be_answered_point_out_its_wish_and_never_hide_it()
    {
        using HomeStage stage = Home("StoryAt 1");
        stage.Get<CatIntroGate>().Hold(CatType.Normal);
        stage.Pass(1);
        SceneObject bubble = Scenes.Find<CatBubble>()!.SceneObject;

        for (int tap = 0; tap < 5; tap++)
        {
            stage.Click(new Vector2(100, 850));
            stage.Pass(0.1);
            Assert.InRange(bubble.Node.LocalScale.X, 1.1f, 1.5f);
            Assert.Equal(1, bubble.Get<CanvasGroup>()!.Alpha);
        }
    }

    [Theory]
    [InlineData("StoryAt 1")]
    [InlineData("StoryAt 1; MissionRunning false")]
    public void A_mission_that_is_not_running_and_fulfilled_cannot_be_completed(string steps)
    {
        using var log = new LogCapture();
        using HomeStage stage = Home(steps);

        Assert.True(stage.Get<IMissionRunner>().RunCompleteMissionAsync(_second).IsCompletedSuccessfully);

        log.AssertOnly("cannot be completed");
        Assert.False(stage.Player.MissionResult.IsCompleted(_second));
    }

    [Fact]
    public void Who_has_bought_all_of_a_wish_before_it_is_told_is_not_sent_shopping()
    {
        using HomeStage stage = Home("StoryAt 1");
        stage.Player.CatRepo[_second.Cat].InteriorInven.Add(Tables.Mission[_second].Reqm);

        Task asking = stage.Get<IMissionRunner>().RunAcceptMissionAsync(_second);
        stage.Walk("expect \"That's everything I wished for!\"", "tap AcceptButton");
        stage.Finish(asking);
        stage.Walk("expect \"Toast wants to thank you!\"");
        Assert.False(IsThere("InteriorShopActivity"));
    }

    [Fact]
    public void An_ask_that_fails_leaves_the_runner_free()
    {
        using var log = new LogCapture();
        using HomeStage stage = Home("StoryAt 1");
        var runner = stage.Get<IMissionRunner>();

        AssetOp.Fault = _ => new InvalidDataException("Broken.");
        Task failed = runner.RunAcceptMissionAsync(_second);
        stage.Pass(1);
        AssetOp.Fault = null;
        Assert.NotNull(failed.Exception);

        Task again = runner.RunAcceptMissionAsync(_second);
        stage.TapUntil(() => again.IsCompleted, "AcceptButton");
        _ = again.Exception;
        Assert.DoesNotContain(log.Messages, message => message.Contains("Already running"));
    }

    [Fact]
    public void The_dream_bubble_leaves_with_a_purchase_and_returns_while_something_is_missing()
    {
        var mission = new MissionKey(CatType.Normal, MissionSubIndex._3);
        using HomeStage stage = Home($"StoryAt {(int)MainMissionOrderTable.IndexOf(mission)}; MissionRunning false; GoldAt 900");
        var (bubbles, events) = (stage.Get<CatBubbleManager>(), stage.Get<GameEventBus>());
        List<bool> dreams = [Dreams()];

        foreach (InteriorIndex index in Tables.Mission[mission].Reqm)
        {
            var piece = new InteriorKey(mission.Cat, index);
            stage.Get<ITransactor>().ExecuteInteriorPurchase(piece);
            events.OnInteriorPurchased!(piece);
            dreams.Add(Dreams());
            events.OnInteriorDeliveryTransition!(piece);
            dreams.Add(Dreams());
        }

        Assert.Equal([true, false, true, false, false], dreams);

        bool Dreams() => bubbles.IsReserved(mission.Cat, CatBubbleUsage.MissionReqm);
    }

    [Fact]
    public void A_piece_that_has_just_come_is_ticked_off_once_before_the_player()
    {
        using HomeStage stage = Home("StoryAt 1; MissionRunning true");
        InteriorKey piece = new(_second.Cat, Tables.Mission[_second].Reqm.First()), othersPiece = new(CatType.Rock, 0);
        List<InteriorKey> fresh = stage.Get<HomeStore>().NewlyInstalledInteriors;
        fresh.AddRange(piece, othersPiece);

        Assert.Equal((false, true), OpenAndWatchTick());
        Assert.Equal((true, true), OpenAndWatchTick());
        Assert.Equal([othersPiece], fresh);

        (bool AtOnce, bool Later) OpenAndWatchTick()
        {
            Task<SceneObject> opening = stage.Get<PopupStack>().OpenMissionInfoAsync(_second, MissionInfoSource.InteriorShop);
            stage.TapUntil(() => opening.IsCompleted);
            bool atOnce = IsThere("Wish1/Check");
            stage.Pass(1);
            bool later = IsThere("Wish1/Check");
            Assert.False(IsThere("CompleteButton"));
            stage.TapUntil(() => !IsThere("MissionInfoPopup"), "OkButton");
            return (atOnce, later);
        }
    }

    [Fact]
    public void A_cats_last_wish_adds_the_page_of_its_diary()
    {
        MissionKey last = MissionKey.Last(CatType.Normal);
        using HomeStage stage = Home($"StoryAt {(int)MainMissionOrderTable.IndexOf(last)}; MissionRunning true");
        Task completing = stage.Get<IMissionRunner>().RunCompleteMissionAsync(last);

        stage.TapUntil(() => IsThere("DiaryGroup"), [.. Reading, "GoOn"]);
        stage.TapUntil(() => completing.IsCompleted, "GoOn");

        Assert.True(completing.IsCompletedSuccessfully);
        Assert.True(stage.Get<CatNewMarks>().Any());
    }

    [Fact]
    public void Every_wish_list_fits_its_popup_and_every_level_its_card() => Assert.All(
        CatUtils.All.SelectMany(cat => Tables.Mission.Where(cat).ToArray()), mission =>
        {
            Assert.InRange(mission.Reqm.Count, 1, 5);
            Assert.InRange(UnlockInteriorCollector.Collect(mission.Key).Count, 1, 6);
        });

    [Fact]
    public void Accepting_cannot_get_stuck() =>
        new FlowBreaker(stage => stage.Get<IMissionRunner>().RunAcceptMissionAsync(_second), "AcceptButton", "LeaveShop")
        {
            WithTower = true,
            Player = () => Players.At("StoryAt 1"),
        }.Run();

    [Fact]
    public void A_cats_introduction_cannot_get_stuck() => new FlowBreaker(
        stage => stage.Get<IMissionRunner>().RunAcceptMissionAsync(new(CatType.Rock, MissionSubIndex._0)),
        [.. Reading, "AcceptButton", "LeaveShop"])
    {
        WithTower = true,
        Player = () => Players.At("StoryAt 3; Cat Rock Zero"),
    }.Run();

    [Fact]
    public void The_guide_to_the_first_puzzle_cannot_get_stuck_and_plays_only_when_it_is_followed()
    {
        var play = new PlaySpy();
        new FlowBreaker(GuideAsync, "PointerGuideLayer/HitArea")
        {
            WithTower = true,
            Player = () => Players.At("StoryAt 1"),
        }.Run();

        async Task GuideAsync(HomeStage stage)
        {
            play.Plays = 0;
            var home = stage.Get<ScopeCancellation>();
            await new Nonogram_Tutorial_Guide(
                stage.Get<InputLock>(), stage.Get<InterruptionBarrier>(), stage.Get<PointerGuider>(), stage.Get<SceneObjectReg>(),
                play, home).RunAsync();
            Assert.Equal((1, false), (play.Plays, home.Token.IsCancellationRequested));
        }
    }

    [Fact]
    public void The_walk_to_the_next_cat_cannot_get_stuck() =>
        new FlowBreaker(stage => stage.Get<NextMissionLead>().WalkToAsync(CatType.Rock))
        {
            WithTower = true,
            Player = () => Players.At("StoryAt 6"),
        }.Run();

    [Fact]
    public void Completing_cannot_get_stuck_and_always_shows_its_pencils()
    {
        var third = new MissionKey(CatType.Normal, MissionSubIndex._2);
        new FlowBreaker(stage => stage.Get<IMissionRunner>().RunCompleteMissionAsync(third), [.. Reading, "GoOn"])
        {
            WithTower = true,
            Player = () => Players.At("StoryAt 2; MissionRunning true"),
            Expect = stage =>
            {
                Assert.True(stage.Player.MissionResult.IsCompleted(third));
                Assert.Equal(((Money)stage.Player.PencilState.Pencil).Amount,
                    stage.Get<DisplayValues>()[CurrencyType.Pencil].Value);
            },
        }.Run();
    }

    sealed class PlaySpy : IMainTrackPlay
    {
        public int Plays { get; set; }

        public void Play(MainTrackPlayOpts opts = default, Action? onVeiled = null) => Plays++;
    }
}
