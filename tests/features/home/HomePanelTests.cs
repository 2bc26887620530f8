using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class HomePanelTests
{
    static readonly string[] _earned = ["TowerLevel", "InteriorShop", "Album", "Gallery", "NonogramPlay"];

    [Theory]
    [InlineData("", "")]
    [InlineData("GoldAt 1", "InteriorShop")]
    [InlineData("MissionRunning false", "NonogramPlay")]
    [InlineData("StoryAt 1; Cleared Normal 11 true", "TowerLevel InteriorShop Album NonogramPlay")]
    [InlineData("StoryAt 1; Cleared Normal 12 true", "TowerLevel InteriorShop Album Gallery NonogramPlay")]
    public void A_player_sees_the_buttons_that_they_have_earned(string steps, string buttons)
    {
        using var stage = new PanelStage(steps);
        Assert.Equal(buttons, string.Join(' ', _earned.Where(stage.Shows)));
    }

    [Fact]
    public void The_first_wish_brings_the_buttons_in_one_by_one()
    {
        using var stage = new PanelStage();
        GameEventBus bus = stage.Get<GameEventBus>();

        stage.Transactor.ExecuteMissionStart(MissionKey.MainFirst);
        Assert.True(stage.Shows("NonogramPlay") && stage["MissionFlag"].ActiveSelf);

        bus.OnInteriorDeliveryTransition!(default);
        Assert.True(stage.Shows("TowerLevel"));

        bus.OnMissionCompleted!(MissionKey.MainFirst);
        Assert.Equal((true, false), (stage.Shows("Album"), stage["Album/Dot"].ActiveSelf));
        bus.OnMissionCompleted!(MissionKey.MainSecond);
        Assert.True(stage["Album/Dot"].ActiveSelf);

        stage.Panel.Destroy();
        stage.Step();
        Assert.All<object?>(
            [bus.OnMissionCompleted, bus.OnAfterCatMoveIn, bus.OnQuestChecked, bus.OnNonogramTrackChanged], Assert.Null);
    }

    [Fact]
    public void The_album_wears_its_dot_while_a_favourite_gift_is_news()
    {
        using var stage = new PanelStage("StoryAt 4; GiftGiven 0");
        Assert.False(stage["Album/Dot"].ActiveSelf);

        stage.Transactor.ExecuteGiftGive(
            (GiftKey)4, 0, Chrono.Now(), CatType.Rock, wasHidden: true, oldMatchMask: 0, isFree: true, out bool matched, out _);
        using (stage.Get<Hud>().HideHome()) { }
        Assert.Equal((true, true), (matched, stage["Album/Dot"].ActiveSelf));

        stage.Get<UserPref>().GiftMatchNews.Remove(CatType.Rock, (GiftKey)4);
        using (stage.Get<Hud>().HideHome()) { }
        Assert.False(stage["Album/Dot"].ActiveSelf);
    }

    [Fact]
    public void The_tower_level_follows_a_granted_wish()
    {
        using var stage = new PanelStage("StoryAt 4; MissionRunning true");
        stage.Expect("TowerLevel", "5");
        stage.Transactor.ExecuteMissionComplete(stage.Player.MainMissionProgress.ForceGetMissionKey(), out _);
        stage.Expect("TowerLevel", "6");
    }

    [Theory]
    [InlineData(1)]
    [InlineData(525)]
    public void A_rosette_covers_no_digit_of_the_tower_level(int tier)
    {
        using var stage = new PanelStage($"StoryAt 109; AscensionAt {tier} 0");
        UIIcon rosette = stage["Sticker/Backing"].Get<UIIcon>()!;
        LText level = stage["House/Number"].Get<LText>()!;

        float leftmost = level.Node.ToLocal(rosette.Node.ToWorld(new(rosette.DrawnRect()!.Value.Min.X, 0, 0))).X;
        Assert.InRange(leftmost, level.preferredWidth / 2, 60);
    }

    [Theory]
    [InlineData(2, 600, 1.1f)]
    [InlineData(3, 600, 1.05f)]
    [InlineData(4, 296, 0.5f)]
    public void The_bottom_row_fits_its_width_and_its_guides_lie_on_the_buttons(int buttons, float width, float scale)
    {
        using var stage = new PanelStage("StoryAt 4; Cleared Normal 20 false");
        RectNode row = stage["Row"].Rect!;
        row.SizeDelta += new Vector2(width - row.LocalRect.Width, 0);
        for (int i = 0; i < row.ChildCount; i++) row[i][0].SceneObject.SetActive(i < buttons);
        stage.Step(2);

        Assert.Equal(scale, row.LocalScale.X, 0.001f);
        Node guide = stage.Get<SceneObjectReg>()[SceneObjectId.AlbumWidgetGuide].Node;
        Assert.Equal(0, Vector3.Distance(stage["Album"].Node.Position, guide.Position), 0.001f);
    }

    [Fact]
    public void A_place_in_a_column_takes_room_only_while_its_key_shows()
    {
        using var stage = new PanelStage();
        foreach (Node place in stage["Right"].Node) place[0].SceneObject.SetActive(place.SceneObject.Name == "TowerSkin");
        stage.Step();
        float top = stage["TowerSkin"].Node.Position.Y;

        stage["Settings/Container"].SetActive(true);
        stage.Step();
        Assert.Equal(top, stage["Settings"].Node.Position.Y, 0.001f);
        Assert.True(stage["TowerSkin"].Node.Position.Y < top);
    }

    [Fact]
    public void Groups_slide_or_fade_away_as_the_hud_says_and_the_bottom_blocks_taps_until_both_are_gone()
    {
        using var stage = new PanelStage("StoryAt 4; MissionRunning false");
        Hud hud = stage.Get<Hud>();
        UIGraphic block = stage["BottomBlock"].Get<UIGraphic>()!;
        RectNode card = stage["MainQuest/Cell"].Rect!;

        using (hud.HideHome())
        {
            using (hud.Declare(HomeGroups.BottomRight, MoneyReadouts.None))
            {
                stage.Pass(0.5);
                Assert.Equal((true, false, -180f), (block.raycastTarget, stage.Shows("Left"), card.AnchoredPosition.X));
            }
            stage.Pass(0.5);
            Assert.False(block.raycastTarget);
            Assert.True(stage.Panel.Get<WidgetVisibilityDaemon>()!.AllGroupsHidden);
        }
        stage.Pass(0.5);

        using (hud.HideHome(HudPace.FadeOver(2)))
        {
            stage.Pass(1);
            Assert.Equal(0, card.AnchoredPosition.X);
            Assert.Equal(0.5f, stage["Left"].Get<CanvasGroup>()!.Alpha, 0.05f);
        }
        stage.Pass(2);
        Assert.All(["Left", "BottomRight"],
            group => Assert.True(stage.Shows(group) && stage[group].Get<CanvasGroup>()!.Alpha == 1));
    }

    [Fact]
    public void Between_the_bottom_buttons_the_world_can_be_scrolled_but_not_tapped()
    {
        using var stage = new PanelStage("StoryAt 4");
        GestureManager gestures = stage.Get<TouchManager>().Gestures;
        Vector2 gap = new(260, 60);
        bool isTapped = false, isScrolled = false;
        gestures.Tap.Tapped += _ => isTapped = true;
        gestures.Scroll.StateChanged += state => isScrolled |= state == GestureState.Began;

        stage.Click(gap);
        stage.Drag(gap, new(260, 300));
        Assert.Equal((false, true), (isTapped, isScrolled));
    }

    [Fact]
    public void The_play_button_names_the_next_picture_and_starts_it()
    {
        using var stage = new PanelStage("TutorialDone true; Cleared Normal 41 false");
        stage.Expect("PlayButton", "Picture 42");
        Assert.False(stage.Shows("Rung1") || stage.Shows("Lock"));

        stage.Walk("tap PlayButton", "wait PauseButton");
        Assert.NotNull(stage.Puzzle);
    }

    [Fact]
    public void Once_a_track_is_solved_the_play_button_says_so_and_offers_what_is_left()
    {
        int pictures = NonogramTrackMeta.TotalLevelCount(NonogramMainTrack.Normal);
        using var stage = new PanelStage($"TutorialDone true; Cleared Normal {pictures} false");
        stage.Expect("PlayButton", "All solved!");
        stage.Walk("tap PlayButton", "wait Hard");
    }

    [Fact]
    public void The_play_button_follows_the_track_and_says_so()
    {
        using var stage = new PanelStage("TutorialDone true; Cleared Hard 4 false");
        stage.Get<GameEventBus>().OnNonogramTrackChanged!(NonogramMainTrack.Hard);

        stage.Expect("PlayButton", "Picture 5");
        stage.Walk("expect \"Hard pictures\"");
        Assert.Equal("BerryButton", stage["PlayButton"].Get<UIButtonGraphic>()!.ColorSet!.Name);
    }

    [Fact]
    public void On_the_climb_the_play_button_shows_the_grade_and_locks_what_is_not_open()
    {
        using var stage = new PanelStage("TutorialDone true; AscensionIntroDone; AscensionPicked");
        Assert.Equal((true, false, false), (stage.Shows("Rung1"), stage.Shows("Rung2"), stage.Shows("Lock")));

        stage.Player.NonogramProgress.NormalG1 = stage.Player.NonogramProgress.NormalLevel;
        stage.Get<GameEventBus>().OnNonogramAscensionChanged!();
        Assert.True(stage.Shows("Lock"));
    }

    [Theory]
    [InlineData(11, false)]
    [InlineData(12, true)]
    public void The_difficulty_key_beckons_from_when_hard_pictures_are_earned_until_they_are_opened(int solved, bool beckons)
    {
        using var stage = new PanelStage($"TutorialDone true; Cleared Normal {solved} false");
        stage["Cont"].SetActive(true);
        stage.Pass(1);
        stage.Reenter();
        Assert.Equal(beckons, stage.Shows("FocusFxSlot"));

        stage.Get<UserPref>().NonogramHardModeUnlocked.Value = true;
        stage.Step(2);
        Assert.False(stage.Shows("FocusFxSlot"));
    }

    [Fact]
    public void An_object_can_follow_the_gold()
    {
        using var stage = new PanelStage("GoldAt 99");
        var mark = new SceneObject("Mark", stage.Panel.Node);
        var follower = stage.Panel.Add<SwitchActiveByGoldAmount>(added => added.Target = mark);
        follower.Inject(stage.Scopes.Home);
        follower.SetThreshold(new(100));
        Assert.False(mark.ActiveSelf);

        stage.Transactor.ExecuteDebugMoneyPlus(CurrencyType.Gold, 1);
        Assert.True(mark.ActiveSelf);
        stage.Transactor.ExecuteDebugMoneyMinus(CurrencyType.Gold, 1);
        Assert.False(mark.ActiveSelf);
    }
}
