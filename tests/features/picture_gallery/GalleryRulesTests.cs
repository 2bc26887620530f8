using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using static Lanternloft.GameRules.AscensionGrade;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class GalleryRulesTests : IDisposable
{
    readonly HomeStage _stage = new();

    NonogramGalleryServant Servant => field ??= _stage.Scopes.Home.Instantiate<NonogramGalleryServant>();

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("", "N.01", ThemeCardLook.InProgress, true)]
    [InlineData("Cleared Normal 11 true", "N.02", ThemeCardLook.Mystery, false)]
    [InlineData("Cleared Normal 12 true", "N.01", ThemeCardLook.Collected, false)]
    [InlineData("Cleared Normal 12 true", "N.02", ThemeCardLook.InProgress, true)]
    [InlineData("Cleared Hard 0 true", "H.01", ThemeCardLook.Mystery, false)]
    [InlineData("Cleared Hard 8 true", "H.02", ThemeCardLook.InProgress, true)]
    public void A_theme_is_reached_with_its_first_open_level(string steps, string theme, ThemeCardLook look, bool isUnfinished)
    {
        _stage.Populate(steps);
        Assert.Equal((look, isUnfinished), (Servant.Theme(Themes.Of(theme)).CardLook, Servant.IsUnfinished(Themes.Of(theme))));
    }

    [Fact]
    public void A_completed_theme_that_lacks_a_star_is_silver_and_unfinished()
    {
        _stage.Populate("Cleared Normal 12 true");
        _stage.Player.NonogramResult.Normal.SetCompleted((NonogramLevelIndex)4, starCount: 2);

        GalleryThemeFacts facts = Servant.Theme(Themes.Of("N.01"));
        Assert.Equal((ThemeStar.Silver, ThemeCardLook.Collected, 35), (facts.Star, facts.CardLook, facts.Stars));
        Assert.True(Servant.IsUnfinished(facts.Theme));
    }

    [Fact]
    public void A_crown_takes_a_whole_theme_and_gems_count_its_levels()
    {
        _stage.Populate("GradeCleared Normal G2 23");

        Assert.Equal((G2, G1), (Servant.Theme(Themes.Of("N.01")).Crown, Servant.Theme(Themes.Of("N.02")).Crown));
        Assert.Equal(new(12, 11, 0), Servant.ThemeGems(Themes.Of("N.02")));
        Assert.Equal(new(100, 23, 0), Servant.LobbyGems());
    }

    [Theory]
    [InlineData(3, false, "N0003 cost=Ads fresh=False continue=False")]
    [InlineData(3, true, "N0003 cost=Money fresh=False continue=True")]
    [InlineData(5, false, "N0005 cost=Money fresh=True continue=False")]
    [InlineData(5, true, "N0005 cost=Money fresh=True continue=True")]
    public void A_standard_play_costs_by_what_is_done_of_it(int index, bool isBegun, string play)
    {
        _stage.Populate("Cleared Normal 5 true");
        if (isBegun) Begin(index);
        Assert.Equal(play, Servant.StandardPlay(Level(index)).ToString());
    }

    [Fact]
    public void A_board_beyond_the_track_opens_nothing_and_an_empty_one_has_no_picture()
    {
        _stage.Populate("Cleared Normal 5 true");
        Begin(5);
        Begin(6);

        Assert.Equal((GalleryLevelLook.InProgress, GalleryLevelLook.Hidden), (Level(5).CellLook, Level(6).CellLook));
        Assert.Null(Servant.ProgressPicture(Level(5).Level));
        Assert.Throws<ArgumentException>(() => Servant.StandardPlay(Level(6)));
    }

    [Fact]
    public void A_replay_is_free_without_ads() =>
        Assert.Equal(new(default, NonogramPlayCostType.None, ShowsAd: false), GalleryPlayRules.Replay(default, adFree: true));

    [Theory]
    [InlineData("Cleared Normal 5 true", 0, null, false)]
    [InlineData("GradeCleared Normal G1 5", 6, null, false)]
    [InlineData("GradeCleared Normal G1 5", 5, G1, true)]
    [InlineData("GradeCleared Normal G1 5", 4, G1, false)]
    [InlineData("GradeCleared Normal G1 5", 0, G1, false)] // The second grade stands here, but its slab is closed.
    [InlineData("GradeCleared Normal G1 100", 0, G2, true)]
    public void The_climb_offers_a_lanes_next_level_or_else_a_replay(string steps, int index, AscensionGrade? grade, bool isFresh)
    {
        _stage.Populate(steps);
        GalleryPlay? play = Servant.AscensionPlay(Level(index));

        Assert.Equal((grade, isFresh), (play?.Lv.Grade, play?.IsFresh ?? false));
        Assert.Equal(isFresh, play is { } offered && Servant.IsShortOfRainbowPencils(offered));
    }

    [Fact]
    public void A_climb_that_was_begun_in_a_closed_slab_goes_on()
    {
        _stage.Populate("GradeCleared Normal G1 5");
        Begin(0, G2);
        Assert.Equal("N0000-G2 cost=Money fresh=True continue=True", Servant.AscensionPlay(Level(0)).ToString());
    }

    GalleryLevelFacts Level(int index) => Servant.Level(Themes.Of("N.01"), NonogramLevelUtils.ThemeLevelFromIdx(index));

    void Begin(int index, AscensionGrade grade = None) =>
        _stage.Begin(new(NonogramMainTrack.Normal, grade, (NonogramLevelIndex)index));
}
