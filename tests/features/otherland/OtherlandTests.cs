using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.Tests.Features.TowerPlay;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class OtherlandTests
{
    const string Voice = "DivineMessage/Night", HurdleTaken = "StoryAt 9";

    [Fact]
    public void The_entrance_keeps_still_until_its_mission_is_done()
    {
        using HomeStage stage = Home("StoryAt 2");

        stage.Walk("floor 0", "tap BushRight");
        stage.Pass(2);

        Assert.Equal(OtherlandEntranceStage.Hiding, stage.Get<OtherlandEntranceStageManager>().Stage);
        Assert.False(IsThere("EntranceBubble") || IsThere(Voice));
    }

    [Fact]
    public void With_too_few_cats_the_statue_stays_and_the_voice_says_so()
    {
        using HomeStage stage = Home(HurdleTaken);
        stage.Walk("floor 0", "wait EntranceBubble/Tap");
        using (stage.Get<LongtakeFlag>().Lock()) Assert.False(IsThere("EntranceBubble"));

        stage.Walk("tap EntranceBubble/Tap", "expect \"Not yet\"");
        stage.TapUntil(() => !stage.Get<LongtakeFlag>().IsHeld, Voice);
        stage.Walk($"gone {Voice}", "tap BushRight", "expect \"Not yet\"");

        Assert.Equal(OtherlandEntranceStage.Obstructing, stage.Get<OtherlandEntranceStageManager>().Stage);
        Assert.False(IsThere("EntranceBubble"));
    }

    [Fact]
    public void Clearing_the_entrance_cannot_get_stuck() => new FlowBreaker(
        stage => stage.Get<OtherlandEntranceStageAdvanceFlow>()
            .RunAdvanceAsync(stage.Get<HomeWorld>().SceneObject.GetDown<OtherlandEntranceController>()!),
        Voice)
    {
        WithTower = true,
        Player = () => Players.At(HurdleTaken),
    }.Run();

    [Fact]
    public void A_visit_cannot_get_stuck_and_leaves_neither_gold_unshown_nor_the_music_blocked()
    {
        new FlowBreaker(VisitAsync, Voice)
        {
            Player = () => Players.At("Cat Rock Last; GoldAt 10"),
            Expect = stage =>
            {
                stage.Pass(3);
                Assert.Equal(stage.Player.Wallet.Gold.Val, stage.Get<DisplayValues>()[CurrencyType.Gold].Value);
                Assert.False(BgmPlayer.Contains(OtherlandActivity.BgmToken));
                AssertMusicCanPlay(stage);
            },
        }.Run();

        static async Task VisitAsync(HomeStage stage)
        {
            CancellationToken home = stage.Get<ScopeCancellation>().Token;
            await stage.Get<IOtherlandActivityStarter>().StartAsync();
            OtherlandTotemZone zone = Zone(stage);
            await Wait.Seconds(1, home);
            try
            {
                await zone.HandleOnClickHelloButtonAsync();
            }
            finally
            {
                if (!home.IsCancellationRequested) zone.SceneObject.ExitNearest();
            }
            await Wait.Seconds(2, home);
        }
    }

    [Fact]
    public void A_home_that_closes_on_the_way_out_does_not_take_the_music_with_it()
    {
        using HomeStage stage = Visiting(new(Players.At("Cat Rock Last")));
        stage.Walk("key Escape");
        stage.Step(5);

        stage.Scopes.CloseHome();
        stage.Pass(2);

        AssertMusicCanPlay(stage);
    }

    [Theory]
    [InlineData("Cat Rock Fourth")]
    [InlineData("Cat Rock Last")]
    public void What_cannot_be_booked_is_not_celebrated(string steps)
    {
        using var log = new LogCapture();
        using HomeStage stage = Visiting(new(Players.At(steps)));

        stage.Get<ITransactor>().Begin(TransactionType.ChoreComplete);
        stage.Walk("tap HelloButton", "expect \"try again later\"", "expect Tally 0/27");
        stage.Get<ITransactor>().Abort();
        Assert.False(IsThere(Voice));

        stage.Walk("tap HelloButton", $"see {Voice}");
        Assert.True(stage.Player.TotemState.CatInProgress == CatType.Rock || stage.Player.TotemState.HappyCats[CatType.Rock]);
    }

    [Fact]
    public void With_nobody_to_speak_of_the_totem_sleeps_on()
    {
        using HomeStage stage = Visiting(new(Players.At("GoldAt 0")));

        stage.Walk("tap HelloButton", $"+2 tap {Voice}", "expect \"fast asleep\"", "wait HelloButton");

        Assert.False(IsThere("TotemOn") || IsThere("Portrait"));
    }

    [Fact]
    public void One_glimpse_fades_into_the_next_and_outlasts_the_end_of_the_first()
    {
        UserData player = Players.At("Cat Rock Last; Cat Nerd Last");
        player.TotemState.HappyCats = new(CatType.Rock, CatType.Nerd);
        using HomeStage stage = Visiting(new(player));

        stage.Walk("tap FlowerRock", "+0.8 tap FlowerNerd", "see GlimpseAlt", "see Glimpse", "gone Glimpse");
        stage.Pass(1);
        Assert.Equal(1, Zone(stage).SceneObject.GetDown<OtherlandGlimpses>()!.Node[1].SceneObject.Get<CanvasGroup>()!.Alpha);
        stage.Walk("gone GlimpseAlt");
    }

    [Fact]
    public void The_way_out_leads_to_the_room_that_was_asked_for_and_its_quest_leads_back_in()
    {
        using HomeStage stage = Visiting(Home("TutorialDone false; MissionsDone; Flag OtherlandOpen; GiftGiven 0"));
        stage.Get<Cameraman>().Camera.Node.SetWPosY(60);

        stage.Walk("tap HelloButton", $"+3 tap {Voice}", "tap LeaveButton", "gone OtherlandActivity");
        Assert.True(stage.Get<CatActorHideFlag>().IsOn);
        stage.Walk("wait MainQuest/Card");

        Assert.False(stage.Get<CatActorHideFlag>().IsOn);
        Assert.Equal(stage.Get<TowerActor>()[CatType.Normal].Node.Position.Y, stage.Get<Cameraman>().Camera.Node.Position.Y, 0.1);
        stage.Walk("tap MainQuest/Card", "tap GoButton", "gone TotemMissionInfoPopup", "wait HelloButton", "see Portrait");
    }

    [Fact]
    public void The_glade_holds_no_memory_between_visits_and_looks_the_same_at_the_next()
    {
        using HomeStage stage = Visiting(new(Players.At("GoldAt 0")));
        Color32 sky = stage.Look()[200, 940];

        stage.Walk("key Escape", "gone OtherlandActivity");
        stage.Pass(1);
        Assert.All(
            ["OtherlandScene_Glade", "OtherlandScene_Tree", "OtherlandLeaf"],
            name => Assert.True(B.SpriteSync(AddressUtils.Of(name))!.Texture.IsGivenBack));

        Assert.Equal(sky, Visiting(stage).Look()[200, 940]);
    }

    static HomeStage Visiting(HomeStage stage)
    {
        stage.Get<IOtherlandActivityStarter>().StartAsync().Forget();
        stage.Walk("wait HelloButton");
        return stage;
    }

    static OtherlandTotemZone Zone(HomeStage stage) => stage.Get<ActivityManager>().FirstOrDefault<OtherlandTotemZone>()!;

    static void AssertMusicCanPlay(HomeStage stage)
    {
        BgmKey tune = BgmKeyUtils.HashBgmKey("GiftShop");
        using BgmPushScope _ = BgmPlayer.PushScope(tune, BgmTokenIssuer.Issue());
        stage.Step(2);
        Assert.Equal(tune, BgmPlayer.Playing.Key);
    }
}
