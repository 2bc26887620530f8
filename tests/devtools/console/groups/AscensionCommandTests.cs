using Lanternloft.App;
using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class AscensionCommandTests : IDisposable
{
    readonly HomeStage _stage = HomeStage.WithTower(Players.At("StoryAt 6"));

    UserData Player => _stage.Player;
    AscensionState Ascension => Player.Ascension;
    PencilMode Mode => _stage.Get<PencilMode>();
    UserPref Pref => _stage.Get<UserPref>();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void The_introduction_starts_again_on_the_track_that_was_reset()
    {
        Assert.Equal("Ascension onboarding will start from Intro01, on Hard.", Run("Ascension_ResetIntro", "hard"));
        Assert.Equal((12, 100), (Player.NonogramProgress.NormalLevel.Val(), Player.NonogramProgress.HardLevel.Val()));
        Assert.True(NonogramLevelHurdle.OwesIntro01(Player, _stage.Get<HomeStore>()));

        Player.NonogramProgress.NormalG2 = (NonogramLevelIndex)5;
        (Ascension.Tier, Ascension.Onboarding) = ((AscensionTier)7, AscensionOnboarding.Done);
        Assert.Equal(
            "Hard's Ascension is back at its start; the other track's record keeps Intro01 off: Play Intro Hard plays it.",
            Run("Ascension_ResetIntro", "hard"));
        Assert.Equal((AscensionTier)7, Ascension.Tier);

        Assert.Equal("Ascension onboarding will start from Intro01, on Hard.", Run("Ascension_ResetIntro"));
        Assert.Equal((AscensionTier.None, 0), (Ascension.Tier, Player.NonogramProgress.NormalG2.Val()));
    }

    [Fact]
    public void The_next_win_may_start_the_introduction()
    {
        Assert.Equal("Normal level 100 is next: its clear starts the onboarding.", Run("Ascension_BeforeIntro"));
        Assert.Equal((99, 99), (Player.NonogramProgress.NormalLevel.Val(), Player.NonogramResult.Normal.CountCompletedLevel()));

        Assert.Equal("Hard level 100 is next: its clear starts the onboarding on Hard.", Run("Ascension_BeforeIntroHard"));
        Assert.Equal((12, 99), (Player.NonogramProgress.NormalLevel.Val(), Player.NonogramResult.Hard.CountCompletedLevel()));
        Assert.False(Player.IsAscensionUnlocked());
    }

    [Fact]
    public void The_replay_runs_at_home_and_puts_the_players_own_state_back()
    {
        _stage.Pass(10);
        Ascension.Onboarding = AscensionOnboarding.Done;
        AscensionPicks own = Mode.Picks = new(AscensionPickFlags.ToggleRevealed, AscensionGrade.G2, AscensionGrade.G3);

        Assert.Equal("Ascension onboarding on Normal: Intro01 now.", Run("Ascension_PlayIntro"));
        Assert.Equal((AscensionOnboarding.NotYet, AscensionGrade.G1), (Ascension.Onboarding, Mode.Picks.Normal));
        Refused("the onboarding is under way - stage=NotYet, intro01Track=Normal");

        Ascension.Onboarding = AscensionOnboarding.Intro03Owed;
        _stage.Pass(1);
        Assert.NotEqual(own, Mode.Picks);
        Ascension.Onboarding = AscensionOnboarding.Done;
        _stage.Step(2);
        Assert.Equal((own, ""), (Mode.Picks, Pref.AscensionPlayIntroPutBack.Value));
    }

    [Fact]
    public void The_replay_is_refused_where_it_could_not_be_played()
    {
        Pref.AscensionPlayIntroPutBack.Value = "{}";
        Refused("a run is still to be put back");
        Pref.AscensionPlayIntroPutBack.Delete();

        Ascension.Onboarding = AscensionOnboarding.Done;
        Player.NonogramProgress.NormalG1 = (NonogramLevelIndex)150;
        Refused("Normal G1 is short of rainbow pencils: Intro02's play would not start");
        Ascension.SetRainbowPencil(new(99));
        Refused("Normal G1 is slab-gated: Intro02's play would not start");
        Assert.Equal(Players.At("StoryAt 6").NonogramProgress.NormalLevel, Player.NonogramProgress.NormalLevel);
        Player.NonogramProgress.NormalG1 = (NonogramLevelIndex)2352;
        Refused("Normal G1 is played through: Intro02's play would not start");

        _stage.Finish(_stage.Get<PopupStack>().OpenAsync(Address.AchievementPopup));
        Refused("not at an idle home - AchievementPopup");
    }

    [Fact]
    public void What_a_closed_game_left_pending_is_put_back_at_the_next_home()
    {
        Mode.Picks = AscensionPicks.Newb;
        Ascension.Onboarding = AscensionOnboarding.NotYet;
        Pref.AscensionPlayIntroPutBack.Value = """{"Picks":131331,"Stage":2}""";

        _stage.Get<IHomeEntryResume>().Resume(_stage.Scopes.Home);

        Assert.Equal(new AscensionPicks((AscensionPickFlags)3, AscensionGrade.G1, AscensionGrade.G2), Mode.Picks);
        Assert.Equal(AscensionOnboarding.Done, Ascension.Onboarding);
    }

    string? Run(string command, params string[] arguments) => _stage.Run(command, arguments);

    void Refused(string why) => Assert.Equal(why, Assert.Throws<DizirRefusal>(() => Run("Ascension_PlayIntro")).Message);
}
