using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.Features.HomeEntryPath;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class AscensionIntroTests
{
    const string Unlocked = "StoryAt 2; Cleared Normal 100 false", Won = "StoryAt 2; GradeCleared Normal G1 1";
    const string Hole = "PointerGuideLayer/HitArea";

    [Theory]
    [InlineData("StoryAt 2; Cleared Normal 99 false", AscensionOnboarding.NotYet, Return, false)]
    [InlineData(Unlocked, AscensionOnboarding.NotYet, Cold, true)]
    [InlineData(Unlocked, AscensionOnboarding.NotYet, Reload, false)]
    [InlineData(Unlocked, AscensionOnboarding.Intro03Owed, Cold, false)]
    [InlineData(Won, AscensionOnboarding.Intro03Owed, Return, true)]
    [InlineData(Won, AscensionOnboarding.Done, Return, false)]
    public void An_introduction_is_due_at_the_unlock_and_after_the_first_win(
        string steps, AscensionOnboarding onboarding, HomeEntryPath path, bool isDue)
    {
        using HomeStage stage = Home(steps, onboarding);
        Assert.Equal(isDue, HomeInitiatorResolver.Resolve(stage.Scopes.Home, path) is HomeInitiator_AscensionIntro);
    }

    [Fact]
    public void The_owed_play_is_switched_on_again_and_only_a_new_track_is_announced()
    {
        using HomeStage stage = Home(Unlocked, AscensionOnboarding.Intro03Owed);
        List<string> heard = [];
        stage.Get<GameEventBus>().OnNonogramTrackChanged += track => heard.Add($"{track}");
        stage.Get<GameEventBus>().OnNonogramAscensionChanged += () => heard.Add("climb");

        AscensionIntroFlow.StandBackOnTheOwedPlay(stage.Scopes.Home);
        AscensionIntroFlow.StandBackOnTheOwedPlay(stage.Scopes.Home);

        Assert.Equal(["Normal", "climb", "climb"], heard);
        Assert.Equal(AscensionGrade.G1, stage.Get<PencilMode>().PlayGradeFor(NonogramMainTrack.Normal));
    }

    [Fact]
    public void On_the_hard_track_he_stands_on_the_left_and_his_pencil_is_not_booked()
    {
        using HomeStage stage = Home("StoryAt 2; Cleared Hard 100 false", AscensionOnboarding.NotYet);
        OpenSelector(stage, NonogramMainTrack.Hard);
        stage.Walk($"tap {Hole}", "lines 2", "see Left/DialogChar_PencilGuy", $"tap {Hole}", "lines 5", "wait Choice1");
        Assert.Equal((1, 0), Pencils(stage));

        stage.Walk("tap Choice1", "see AscensionBottomPencilGuy", "gone NonogramDifficultySelector");
        Assert.Equal((0, 0), Pencils(stage));
        Assert.Equal(AscensionOnboarding.Intro03Owed, stage.Player.Ascension.Onboarding);
        Assert.Equal(NonogramMainTrack.Hard, stage.Get<PencilMode>().SelectedTrack);
    }

    [Fact]
    public void A_tap_on_the_lit_card_does_not_end_the_lesson()
    {
        using HomeStage stage = Home(Unlocked, AscensionOnboarding.NotYet);
        OpenSelector(stage, NonogramMainTrack.Normal);
        stage.Walk($"tap {Hole}", "lines 2", $"tap {Hole}", "lines 5", "wait Choice1");

        stage.Click(Scenes.Find<NonogramDifficultyPresenter>()!.NormalCard);
        stage.Walk("+1 tap Choice1", "see AscensionBottomPencilGuy");
        Assert.Equal(AscensionOnboarding.Intro03Owed, stage.Player.Ascension.Onboarding);
    }

    [Fact]
    public void A_second_part_that_fails_leaves_a_selector_that_works()
    {
        using var log = new LogCapture();
        using HomeStage stage = Home(Unlocked, AscensionOnboarding.NotYet);
        stage.Session.IsWatched = false;
        AssetOp.Fault = asset => asset.Contains("Emphasis_Toggle") ? new InvalidDataException("It is damaged.") : null;
        using var mend = new Undo(() => AssetOp.Fault = null);

        OpenSelector(stage, NonogramMainTrack.Normal);
        stage.Walk("+0.5 see Normal/Selection", "tap Normal", "gone NonogramDifficultySelector");
        Assert.Equal(AscensionOnboarding.NotYet, stage.Player.Ascension.Onboarding);
    }

    [Theory]
    [InlineData(14, 4)]
    [InlineData(7, 0)]
    public void The_gift_is_counted_up_to_what_is_held(int held, int before)
    {
        using HomeStage stage = Home($"{Won}; RainbowPencilAt {held}", AscensionOnboarding.Intro03Owed);
        Task intro = Intro(stage).RunIntro03Async();
        stage.Walk("lines 2");
        Assert.Equal((before, held), Pencils(stage));

        stage.Walk("lines 2");
        Assert.Equal((held, held), Pencils(stage));

        // The climb is off already, so there is no switch to flip.
        stage.Walk($"tap {Hole}", "lines 3");
        stage.Finish(intro);
        Assert.Equal(AscensionOnboarding.Done, stage.Player.Ascension.Onboarding);
    }

    [Theory]
    [InlineData(AscensionOnboarding.Done, 3, true, true)]
    [InlineData(AscensionOnboarding.Done, 3, false, false)]   // a picture of the gallery, begun in classic play
    [InlineData(AscensionOnboarding.Done, 4, true, false)]
    [InlineData(AscensionOnboarding.NotYet, 3, true, false)]
    public void Only_an_introduced_beginner_who_climbs_is_offered_the_way_back(
        AscensionOnboarding onboarding, int tier, bool climbs, bool isOffered)
    {
        using HomeStage stage = Home($"{Won}; AscensionAt {tier} 0", onboarding);
        stage.Get<PencilMode>().Ascension = climbs;
        stage.Get<HomeStore>().AscensionGaveUpOn = NonogramMainTrack.Normal;

        Assert.Equal(isOffered, HomeInitiatorResolver.Resolve(stage.Scopes.Home, Return) is HomeInitiator_AscensionGiveUp);
        Assert.Null(stage.Get<HomeStore>().AscensionGaveUpOn);
    }

    [Theory]
    [InlineData("Choice1", true, 0)]
    [InlineData("Choice2", false, 1)]
    public void The_answer_decides_the_mode_and_the_offer_is_made_once(string answer, bool climbs, int changes)
    {
        using HomeStage stage = Home($"{Won}; AscensionPicked", AscensionOnboarding.Done);
        int heard = 0;
        stage.Get<GameEventBus>().OnNonogramAscensionChanged += () => heard++;

        Task offer = GiveUp(stage);
        stage.Walk("lines 1", $"tap {answer}", "lines 2");
        stage.Finish(offer);

        Assert.Equal((climbs, changes), (stage.Get<PencilMode>().Ascension, heard));
        stage.Get<PencilMode>().Ascension = true;
        stage.Get<HomeStore>().AscensionGaveUpOn = NonogramMainTrack.Normal;
        Assert.False(AscensionGiveUpFlow.Due(stage.Player, stage.Get<UserPref>(), stage.Get<HomeStore>(), stage.Get<PencilMode>()));
    }

    [Theory]
    [InlineData("see AscensionToggleUnlockFx")]
    [InlineData($"wait {Hole}")]
    [InlineData($"tap {Hole}; lines 2; wait {Hole}")]
    [InlineData($"tap {Hole}; lines 2; tap {Hole}; lines 3")]
    public void A_second_part_whose_selector_goes_leaves_nothing_behind(string walk)
    {
        using HomeStage stage = Home($"{Unlocked}; RainbowPencilAt 3", AscensionOnboarding.NotYet);
        Hold[] holds = [.. TakenHolds.All];
        OpenSelector(stage, NonogramMainTrack.Normal);
        stage.Walk(walk.Split("; "));

        stage.Get<PopupStack>().FirstOrDefault<NonogramDifficultyPresenter>()!.SceneObject.ExitNearest();
        stage.Pass(seconds: 2);

        Assert.Equal(holds, TakenHolds.All);
        Assert.Equal((3, 3), Pencils(stage));
        Assert.Equal(AscensionOnboarding.NotYet, stage.Player.Ascension.Onboarding);
        Assert.Equal(MoneyReadouts.None, stage.Get<Hud>().Shown.Readouts);
        stage.Walk("gone PointerGuideLayer", "gone Continue");
    }

    // The flow breaker would take minutes over scenes as long as these.
    [Theory]
    [InlineData("")]
    [InlineData("lines 3")]
    [InlineData($"lines 4; tap {Hole}; expect \"This switch\"")]
    public void A_third_part_whose_home_closes_stays_owed(string walk)
    {
        using HomeStage stage = Home($"{Won}; AscensionPicked; RainbowPencilAt 10", AscensionOnboarding.Intro03Owed);
        CutShort(stage, Intro(stage).RunIntro03Async, walk);
        Assert.Equal(AscensionOnboarding.Intro03Owed, stage.Player.Ascension.Onboarding);
    }

    [Theory]
    [InlineData("")]
    [InlineData("lines 1")]
    [InlineData($"lines 2; wait {Hole}")]
    public void A_first_part_whose_home_closes_stores_nothing(string walk)
    {
        using HomeStage stage = Home(Unlocked, AscensionOnboarding.NotYet);
        CutShort(stage, () => Intro(stage).RunIntro01Async(NonogramMainTrack.Normal), walk);
        Assert.Equal(AscensionOnboarding.NotYet, stage.Player.Ascension.Onboarding);
    }

    [Theory]
    [InlineData("")]
    [InlineData("lines 1; wait Choice2")]
    [InlineData("lines 1; tap Choice1; lines 1; see Box/Arrow")]
    public void An_offer_whose_home_closes_is_not_made_again(string walk)
    {
        using HomeStage stage = Home($"{Won}; AscensionPicked", AscensionOnboarding.Done);
        UserPref pref = stage.Get<UserPref>();
        CutShort(stage, () => GiveUp(stage), walk);
        Assert.True(pref.AscensionGiveUpAsked.Value);
    }

    /// <summary>Closes the home after the walk. The flow must end as cancelled, and hold nothing.</summary>
    static void CutShort(HomeStage stage, Func<Task> start, string walk)
    {
        Hold[] holds = [.. TakenHolds.All];
        Task flow = start();
        stage.Walk(walk.Split("; "));

        stage.Scopes.CloseHome();
        stage.StepUntil(() => flow.IsCompleted);

        Assert.True(flow.IsCanceled);
        Assert.Empty(TakenHolds.All.Except(holds));
    }

    static AscensionIntroFlow Intro(HomeStage stage) => stage.Scopes.Home.Instantiate<AscensionIntroFlow>();

    static Task GiveUp(HomeStage stage) =>
        stage.Scopes.Home.Instantiate<AscensionGiveUpFlow>().RunAsync(NonogramMainTrack.Normal);

    static (int Shown, int Held) Pencils(HomeStage stage) =>
        (stage.Get<DisplayValues>().RainbowPencil.Value, stage.Player.Ascension.RainbowPencil.Val);

    static void OpenSelector(HomeStage stage, NonogramMainTrack track)
    {
        stage.Get<HomeStore>().AscensionIntro01Track = track;
        stage.Finish(stage.Get<PopupStack>().OpenAsync(Address.NonogramDifficultySelector));
    }

    static HomeStage Home(string steps, AscensionOnboarding onboarding)
    {
        var stage = new HomeStage();
        Arrange(stage, steps, onboarding);
        return stage;
    }

    // A bare home has no panel, so plain rectangles take the places of its guides.
    static void Arrange(HomeStage stage, string steps, AscensionOnboarding onboarding)
    {
        stage.Populate(steps);
        stage.Player.Ascension.Onboarding = onboarding;
        SceneObjectId[] ids =
            [SceneObjectId.NonogramDifficultyButtonGuide, SceneObjectId.MyInfoButtonGuide, SceneObjectId.HomeDialogFrame];
        foreach (SceneObjectId id in ids)
        {
            RectNode guide = stage.Root.PanelRoot.NewChild("Place").NewChild($"{id}");
            guide.SizeDelta = new(100);
            stage.Get<SceneObjectReg>().Register(id, guide.SceneObject);
        }
    }
}
