using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class DifficultySelectorTests : IDisposable
{
    const string BothClimb = "GradeCleared Normal G1 100; GradeCleared Hard G1 1";

    readonly HomeStage _stage = new();
    readonly List<string> _heard = [];

    PencilMode Mode => _stage.Get<PencilMode>();

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("Cleared Normal 12 true", "tap Normal", "", "Normal None")]
    [InlineData("Cleared Normal 12 true", "tap Hard", "", "Normal None")]
    [InlineData("Cleared Normal 12 true", "tap Hard; tap Hard", "Hard", "Hard None")]
    [InlineData(BothClimb, "tap Toggle; +0.2 tap Hard", "climb Hard climb", "Hard G1")]
    [InlineData(BothClimb + "; AscensionPicked", "tap Normal/Next", "climb", "Normal G2")]
    [InlineData(BothClimb + "; AscensionPicked", "tap Hard/Next; tap Hard", "", "Normal G1")]
    [InlineData(BothClimb + "; AscensionGradePicked Hard G1", "tap Toggle", "climb", "Hard None")]
    public void Only_open_lanes_are_stored_and_only_changes_are_told(string steps, string taps, string heard, string stored)
    {
        Open(steps);
        _stage.Walk(taps.Split("; "));
        _stage.Pass(seconds: 0.2);

        Assert.Equal(heard, string.Join(' ', _heard));
        Assert.Equal(stored, $"{Mode.SelectedTrack} {Mode.PlayGradeFor(Mode.SelectedTrack)}");
    }

    [Theory]
    [InlineData("Cleared Normal 107 true", "5X5")]
    [InlineData("Cleared Normal 108 true", "10X10")]
    public void A_card_tells_the_size_of_the_next_board(string steps, string size)
    {
        Open(steps);
        _stage.Walk($"expect Normal/Size {size}", "expect Hard/Size 15X15");
    }

    [Theory]
    [InlineData("Cleared Normal 12 true", 1, 0)]
    [InlineData("Cleared Normal 2352 true; Cleared Hard 1 true", 0, 2)]
    [InlineData("Cleared Normal 100 true; Cleared Hard 100 true; AscensionPicked", 1, 1)]
    [InlineData(BothClimb + "; AscensionPicked", 1, 2)]
    public void A_card_tells_what_its_next_picture_takes(string steps, int normal, int hard)
    {
        Open(steps);
        _stage.Walk($"expect Normal/Price {normal}", $"expect Hard/Price {hard}");
    }

    [Fact]
    public void The_play_that_introduces_the_climb_takes_nothing()
    {
        _stage.Populate("AscensionPicked");
        _stage.Player.Ascension.Onboarding = AscensionOnboarding.Intro03Owed;
        Open("");
        _stage.Walk("expect Normal/Price 0");
    }

    [Fact]
    public void The_hard_pictures_say_what_opens_them()
    {
        NonogramDifficultyPresenter selector = Open("Cleared Normal 11 true");
        _stage.Walk("gone Toggle", "tap Hard", "expect \"Solve normal picture 12\"");

        Assert.False(_stage.Get<UserPref>().NonogramHardModeUnlocked.Value || selector.HasPencilGuy);
    }

    [Fact]
    public void A_closed_lane_is_shown_with_its_reason_and_the_climb_is_stored_only_with_an_open_one()
    {
        Open(BothClimb);
        _stage.Walk("tap Toggle", "expect \"Solve picture 200 in classic Normal\"", "gone Selection");
        Assert.False(Mode.Ascension);

        _stage.Walk("tap Hard", "gone NonogramDifficultySelector");
        Assert.Equal((true, NonogramMainTrack.Hard), (Mode.Ascension, Mode.SelectedTrack));
    }

    [Fact]
    public void A_board_that_was_begun_in_a_closed_lane_is_paid_and_can_be_gone_on_with()
    {
        _stage.Populate(BothClimb + "; AscensionPicked");
        _stage.Get<IMainTrackPlay>().Play();
        _stage.Walk("see Normal/CaughtUp", "key Escape", "gone NonogramDifficultySelector");

        NonogramGradedLv begun = new(NonogramMainTrack.Normal, AscensionGrade.G1, (NonogramLevelIndex)100);
        _stage.Begin(begun);
        Open("");
        _stage.Walk("expect Normal/Price 0", "tap Normal", "gone NonogramDifficultySelector");
        _stage.Get<IMainTrackPlay>().Play();
        _stage.Walk("wait PauseButton");
        Assert.Equal(begun, _stage.Puzzle!.Ctx.Lv);
    }

    [Fact]
    public void A_lesson_that_withholds_the_selection_stores_the_mode_but_no_track()
    {
        NonogramDifficultyPresenter selector = Open(BothClimb);
        selector.WithholdSelection();
        selector.TapToggle(on: true);
        Assert.Equal((true, null), (Mode.Ascension, Mode.Picks.Track));

        selector.PickKeepingOpen(selector.HardCard);
        _stage.Walk("see Hard/Selection");
        Assert.Equal(NonogramMainTrack.Hard, Mode.Picks.Track);
    }

    [Fact]
    public void The_toggle_is_revealed_once_and_holds_no_lock_if_the_popup_goes_first()
    {
        _stage.Get<HomeStore>().AscensionIntro01Track = NonogramMainTrack.Normal;
        NonogramDifficultyPresenter selector = Open("Cleared Normal 100 true");
        Assert.True(Mode.Picks.ToggleRevealed && !selector.ToggleRevealed.IsCompleted);

        selector.SceneObject.ExitNearest();
        _stage.Pass(seconds: 1);
        _stage.Get<HomeStore>().AscensionIntro01Track = null;
        Open("");
        _stage.Walk("wait Hard");
    }

    [Fact]
    public void The_price_returns_when_endless_pencils_end()
    {
        Open("Purchased InfinitePencil");
        _stage.Walk("see Normal/Endless", "gone Normal/Price");

        _stage.Player.PencilState.ForceStopInfinite();
        _stage.Walk("see Normal/Price", "gone Normal/Endless");
    }

    [Fact]
    public void A_track_with_nothing_left_leads_to_the_selector()
    {
        _stage.Populate("Cleared Normal 2352 true");
        _stage.Get<IMainTrackPlay>().Play();
        _stage.Walk("see Normal/Solved", "tap Normal", "gone NonogramDifficultySelector");
    }

    NonogramDifficultyPresenter Open(string steps)
    {
        _stage.Populate(steps);
        _stage.Get<GameEventBus>().OnNonogramTrackChanged += track => _heard.Add($"{track}");
        _stage.Get<GameEventBus>().OnNonogramAscensionChanged += () => _heard.Add("climb");

        SceneObject popup = _stage.Finish(_stage.Get<PopupStack>().OpenAsync(Address.NonogramDifficultySelector));
        _stage.Pass(seconds: 0.4);
        return popup.Get<NonogramDifficultyPresenter>()!;
    }
}
