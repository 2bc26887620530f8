using Lanternloft.Accounts;
using Lanternloft.App;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.GameSetup;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.Features.HomeEntryPath;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class HomeInitiatorTests
{
    const string Changes = """
        { "code": 125, "builds": [
          { "code": 126, "lines": ["Not yet"] },
          { "code": 125, "date": "2024-03-07", "lines": ["No <b>bold", "Two"] },
          { "code": 121, "date": "7 March 2024" },
          { "code": 120 } ] }
        """;

    [Theory]
    [InlineData("MissionRunning false", Cold, true, typeof(HomeInitiator_NonogramGuide))]
    [InlineData("MissionRunning false", Reload, false, typeof(HomeInitiator_Default))]
    [InlineData("MissionRunning false", Return, false, typeof(HomeInitiator_Default))]
    [InlineData("TutorialDone true", Cold, true, typeof(HomeInitiator_TestChanges))]
    [InlineData("TutorialDone true", Reload, true, typeof(HomeInitiator_Default))]
    [InlineData("TutorialDone true", Cold, false, typeof(HomeInitiator_Default))]
    [InlineData("StoryAt 14; Flag OtherlandOpen", Cold, true, typeof(HomeInitiator_GiftShopUnlock))]
    [InlineData("StoryAt 14; Flag OtherlandOpen", Reload, false, typeof(HomeInitiator_Default))]
    [InlineData("StoryAt 14; BeforeOrgelIntro; Flag OtherlandOpen", Cold, true, typeof(HomeInitiator_OrgelEvent))]
    [InlineData("StoryAt 14; BeforeOrgelIntro", Reload, false, typeof(HomeInitiator_Default))]
    [InlineData("StoryAt 14; Flag OtherlandOpen; GiftGiven 0", Cold, false, typeof(HomeInitiator_Default))]
    public void The_first_rule_that_holds_on_the_path_wins(string steps, HomeEntryPath path, bool testChangesDue, Type chosen)
    {
        Populator player = Populator.Newb(GameDate.Today()).Apply(steps);
        var entry = new HomeEntryFacts(path, new(player.User, player.Pref), TestChangesDue: testChangesDue);
        Assert.Equal(chosen, HomeInitiatorResolver.Resolve(entry));
    }

    [Fact]
    public void An_initiator_that_cannot_be_made_is_logged_and_nothing_special_happens()
    {
        using var log = new LogCapture();
        Assert.IsType<HomeInitiator_Default>(HomeInitiatorResolver.Resolve(new InstallScheme().Build(null, out _), Cold));
        Assert.Single(log.Messages);
    }

    [Fact]
    public void A_player_who_left_before_their_first_picture_is_led_back_to_it()
    {
        using var stage = HomeStage.WithTower(Players.At("MissionRunning false"));
        stage.StepUntil(() => stage.Get<PointerGuider>().Guiding);
        stage.Pass(1.5);
        stage.Click(stage.Get<SceneObjectReg>()[SceneObjectId.NonogramPlayWidgetGuide].Node);
        stage.StepUntil(() => stage.Puzzle is not null);
    }

    [Theory]
    [InlineData("MissionRunning false")]
    [InlineData("Cleared Normal 2 false; MissionRunning false")]
    public void A_notice_and_a_hand_that_points_wait_for_each_other(string steps)
    {
        using var stage = HomeStage.WithTower(Players.At(steps));
        var notices = stage.Get<ISaveGovernorDelegate>();
        Task<bool> first = notices.NoticeDiskFullAsync();
        stage.Walk("wait OkButton", "+2 wait OkButton");
        Assert.False(stage.Get<PointerGuider>().Guiding);

        stage.Walk("tap OkButton", "wait PointerGuideLayer/HitArea");
        Task<bool> second = notices.NoticeDiskFullAsync();
        stage.Pass(2);
        Assert.Equal((true, false), (first.IsCompleted, second.IsCompleted));
        Assert.Empty(stage.Get<PopupStack>().Frames);
    }

    [Fact]
    public void Settling_gives_the_input_back_however_it_ends() =>
        FlowBreaker.Run(stage => stage.Get<HomeSettling>().WaitAsync(fadeTime: 0.2f));

    [Fact]
    public void A_return_for_a_new_cat_looks_at_its_box_and_one_from_a_puzzle_leaves_the_camera_alone()
    {
        using var stage = new HomeStage();
        var provider = new HomeEnterProvider(stage.Scopes.Home);
        IHomeEnter fromPuzzle = provider.Provide(HomeEnterType.MainLevel);
        fromPuzzle.Prepare(new(default(NonogramMainLevel)));

        Assert.False(((IHomeEnter_FocusTargetMixIn)fromPuzzle).ResolveFocusTarget(out _));
        ((IHomeEnter_FocusTargetMixIn)provider.Provide(HomeEnterType.NewCat)).ResolveFocusTarget(out CameraTarget target);
        Assert.Equal(CameraTarget.MoveInBox, target);
    }

    [Theory]
    [InlineData(0, new[] { 125 })]
    [InlineData(120, new[] { 125, 121 })]
    [InlineData(125, new int[0])]
    public void A_tester_is_told_of_the_builds_since_their_last(int seen, int[] builds) =>
        Assert.Equal(builds, TestBuildChanges.Parse(Changes).Unseen(seen).Select(build => build.Code));

    [Fact]
    public void Changes_are_listed_literally_under_their_build_and_date() => Assert.Equal(
        "<b>빌드 125 · 3/7</b>\n- No <\u200Bb>bold\n- Two\n\n<b>빌드 121</b>",
        TestBuildChanges.Body(TestBuildChanges.Parse(Changes).Unseen(120)));

    [Theory]
    [InlineData(Changes, 125, true, 0)]
    [InlineData(Changes, 124, false, 1)]
    [InlineData("", 125, false, 0)]
    [InlineData("""{ "code": "soon", "builds": 3 }""", 125, false, 0)]
    [InlineData(null, 125, false, 0)]
    public void Only_a_sound_list_of_this_very_build_is_loaded(string? file, int build, bool isLoaded, int logged)
    {
        using var folder = new TempFolder();
        using var log = new LogCapture();
        if (file is not null) folder.Write(TestBuildChanges.FileName, file);
        Assert.Equal((isLoaded, logged), (TestBuildChanges.Load(folder.Path, build) is not null, log.Messages.Count));
    }

    [Fact]
    public void The_list_counts_as_seen_before_its_dialog_is_up()
    {
        using var stage = new HomeStage();
        stage.Scopes.Home.Instantiate<HomeInitiator_TestChanges>().ShowAsync(TestBuildChanges.Parse(Changes)).Forget();
        Assert.Equal(125, stage.Get<GamePref>().TestChangesSeen);
        stage.Walk("expect \"- Two\"", "tap OkButton");
    }
}
