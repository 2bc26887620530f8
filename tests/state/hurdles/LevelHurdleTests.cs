using Lanternloft.GameRules;
using Lanternloft.State;
using static Lanternloft.GameRules.AscensionGrade;
using static Lanternloft.GameRules.NonogramTrack;
using Status = Lanternloft.State.NonogramDifficultyStatus;

namespace Lanternloft.Tests.State;

public class LevelHurdleTests
{
    const int NormalEnd = 2352, HardEnd = 4256;

    readonly UserData _player = UserData.Newb(default(GameDate));
    readonly SaveFlag _saveFlag = new();

    [Theory]
    [InlineData(6, HardGateTap.Untapped, false, Status.Locked)]
    [InlineData(7, HardGateTap.Untapped, true, Status.Locked)]
    [InlineData(12, HardGateTap.Untapped, true, Status.Unlockable)]
    [InlineData(12, HardGateTap.Tapped, true, Status.Open)]
    public void The_hard_track_opens_step_by_step(int normalStaged, HardGateTap tap, bool showsButton, Status status)
    {
        Stage(Normal, None, normalStaged);

        Assert.Equal(showsButton, NonogramLevelHurdle.ShowsDifficultyButton(_player));
        Assert.Equal(status, NonogramLevelHurdle.ResolveDifficultyStatus(_player, NonogramMainTrack.Hard, None, tap, _ => false));
    }

    [Fact]
    public void A_solved_hard_level_keeps_its_track_open_on_a_device_where_the_gate_was_never_tapped()
    {
        _player.NonogramHardModeResultRepo.SetCompleted(NonogramLevelIndex.First, starCount: 1);

        Assert.True(NonogramLevelHurdle.IsHardModeUnlocked(_player, HardGateTap.Untapped));
    }

    [Theory]
    [InlineData(Normal, 11, false)]
    [InlineData(Normal, 12, true)]
    [InlineData(Hard, 0, true)]
    public void Shiny_cells_begin_after_the_first_normal_theme(NonogramTrack track, int index, bool spawns) =>
        Assert.Equal(spawns, NonogramLevelHurdle.SpawnsShinyCells(new(new(track), (NonogramLevelIndex)index)));

    [Theory]
    [InlineData(99, 0, Status.Unopened, 99)]
    [InlineData(99, 37, Status.CaughtUp, 99)]
    [InlineData(230, 150, Status.Open, 199)]
    [InlineData(230, 210, Status.CaughtUp, 299)]
    [InlineData(NormalEnd, 2340, Status.Open, 2351)]
    [InlineData(NormalEnd, NormalEnd, Status.Completed, 2351)]
    public void A_grade_follows_the_one_below_a_hundred_levels_at_a_time(int g1, int g2, Status status, int slabEnd)
    {
        Stage(Normal, G1, g1);
        Stage(Normal, G2, g2);

        Assert.Equal(
            status, NonogramLevelHurdle.ResolveDifficultyStatus(_player, NonogramMainTrack.Normal, G2, default, _ => false));
        Assert.Equal(
            slabEnd,
            (int)NonogramLevelHurdle.NextSlabUnlockLevel(_player.NonogramProgress, NonogramMainTrack.Normal, G2));
    }

    [Theory]
    [InlineData(230, 199, Affordability.Short, true)]
    [InlineData(230, 200, Affordability.Short, false)]
    [InlineData(230, 229, Affordability.Holdings, true)]
    [InlineData(230, 230, Affordability.Infinite, false)]
    [InlineData(NormalEnd, NormalEnd, Affordability.Infinite, false)]
    public void After_a_graded_clear_a_player_who_can_pay_may_run_past_the_gate(
        int standard, int next, Affordability toll, bool offered)
    {
        Stage(Normal, None, standard);

        Assert.Equal(
            offered,
            NonogramLevelHurdle.OffersNextLevelAfterClear(_player.NonogramProgress, Lv(Normal, G1, next), toll));
    }

    [Theory]
    [InlineData(Normal, None, 1, "tutorial scenario")]
    [InlineData(Normal, None, 2, "tutorial")]
    [InlineData(Normal, None, 3, "")]
    [InlineData(Normal, None, 17, "banner")]
    [InlineData(Normal, None, 18, "banner interstitial")]
    [InlineData(Hard, None, 0, "")]
    [InlineData(Hard, None, 8, "banner interstitial")]
    [InlineData(Normal, G1, 0, "banner")]
    [InlineData(Normal, G2, 0, "banner interstitial")]
    [InlineData(Orgel, None, 50, "banner")]
    public void The_first_levels_are_taught_and_free_of_ads(NonogramTrack track, AscensionGrade grade, int index, string extras)
    {
        NonogramGradedLv lv = Lv(track, grade, index);
        (bool Applies, string Name)[] all =
        [
            (NonogramLevelHurdle.RunsTutorial(lv, out bool playScenario), "tutorial"), (playScenario, "scenario"),
            (NonogramLevelHurdle.ShowsBannerAd(lv), "banner"), (NonogramLevelHurdle.ShowsPlayAd(lv), "interstitial"),
        ];

        Assert.Equal(extras, string.Join(' ', all.Where(extra => extra.Applies).Select(extra => extra.Name)));
    }

    [Fact]
    public void Each_kind_of_level_is_completed_in_its_own_record()
    {
        NonogramGradedLv[] levels =
            [Lv(Hard, None, 0), Lv(Hard, G1, 0), Lv(Venue, None, 0), Lv(Normal, None, 0), Lv(Orgel, None, 0)];
        _player.NonogramHardModeResultRepo.SetCompleted(NonogramLevelIndex.First, starCount: 1);
        Stage(Hard, G1, 1);
        _player.NonogramVenueResult.Clear(NonogramLevelIndex.First);

        Assert.Equal([true, true, true, false, false], levels.Select(lv => NonogramLevelHurdle.IsCompleted(_player, lv)));
    }

    [Fact]
    public void The_introduction_is_free_until_a_first_grade_is_cleared()
    {
        _player.Ascension.Onboarding = AscensionOnboarding.Intro03Owed;
        Assert.True(AscensionIntro.PlaysFree(Lv(Normal, G1, 0), _player));
        Assert.False(AscensionIntro.IsIntroPlay(Lv(Normal, G1, 1), _player));

        Stage(Hard, G1, 1);

        Assert.True(AscensionIntro.IsIntroPlay(Lv(Normal, G1, 0), _player));
        Assert.False(AscensionIntro.PlaysFree(Lv(Normal, G1, 0), _player));
    }

    [Fact]
    public void Switching_the_mode_swaps_the_pencil_and_marks_the_save()
    {
        PencilMode mode = Ascending(normalStaged: 100);
        List<string> shown = [];
        _saveFlag.ClearDirty();

        using (mode.Follow(pencil => shown.Add($"+{pencil}"), pencil => shown.Add($"-{pencil}")))
        {
            mode.Ascension = true;
            Assert.False(_saveFlag.IsDirty);

            mode.SelectedTrack = NonogramMainTrack.Hard;
            mode.Ascension = false;
            Assert.Equal((true, NonogramMainTrack.Normal), (_saveFlag.IsDirty, mode.SelectedTrack));
        }
        mode.Ascension = true;

        Assert.Equal(["+RainbowPencil", "-RainbowPencil", "+Pencil"], shown);
        Assert.Equal((NonogramMainTrack.Hard, G1), (mode.SelectedTrack, mode.PlayGradeFor(NonogramMainTrack.Hard)));
    }

    [Theory]
    [InlineData(100, HardGateTap.Tapped, "N0100")]
    [InlineData(NormalEnd, HardGateTap.Tapped, "H0000")]
    [InlineData(NormalEnd, HardGateTap.Untapped, null)]
    public void A_launch_leaves_ascension_for_a_track_with_levels_left(int normalStaged, HardGateTap tap, string? landsOn)
    {
        PencilMode mode = Ascending(normalStaged);
        Assert.Equal(landsOn, mode.StandardLvAfterToStandard(tap, NonogramMainTrack.Normal)?.ToString());

        mode.SettleAtLaunch(tap);

        Assert.Equal((false, landsOn == "H0000"), (mode.Ascension, mode.StandardTrack.IsHard()));
    }

    [Theory]
    [InlineData(AscensionOnboarding.Intro03Owed, 0)]
    [InlineData(AscensionOnboarding.Done, HardEnd)]
    public void A_launch_stays_in_ascension_during_its_introduction_or_when_nothing_else_is_left(
        AscensionOnboarding onboarding, int hardStaged)
    {
        PencilMode mode = Ascending(NormalEnd);
        Stage(Hard, None, hardStaged);
        _player.Ascension.Onboarding = onboarding;

        mode.SettleAtLaunch(HardGateTap.Tapped);

        Assert.True(mode.Ascension);
    }

    [Fact]
    public void Ascension_stays_off_until_it_was_presented()
    {
        Stage(Normal, None, 100);
        var session = new HomeStore();
        var mode = new PencilMode(_player, session, _saveFlag) { Ascension = true };
        Assert.False(mode.Ascension);

        session.AscensionIntro01Track = NonogramMainTrack.Normal;

        Assert.True(mode.Ascension);
    }

    static NonogramGradedLv Lv(NonogramTrack track, AscensionGrade grade, int index) =>
        new(track, grade, (NonogramLevelIndex)index);

    void Stage(NonogramTrack track, AscensionGrade grade, int index) =>
        _player.NonogramProgress.DebugSetStaged(Lv(track, grade, index));

    PencilMode Ascending(int normalStaged)
    {
        Stage(Normal, None, normalStaged);
        _player.Ascension.Onboarding = AscensionOnboarding.Done;
        return new(_player, new HomeStore(), _saveFlag) { Ascension = true };
    }
}
