using Lanternloft.GameRules;
using static Lanternloft.GameRules.AscensionGrade;
using static Lanternloft.GameRules.NonogramTrack;

namespace Lanternloft.Tests.GameRules;

public class LevelTests
{
    [Theory]
    [InlineData(Hard, None, 7, 0x10007, "H0007")]
    [InlineData(Hard, G2, 3, 1114115, "H0003-G2")]
    [InlineData(Normal, G3, 2351, 0x18092F, "N2351-G3")]
    [InlineData(Venue, None, 19, 0x30013, "V0019")]
    public void A_play_has_a_fixed_number_and_name(NonogramTrack track, AscensionGrade grade, ushort index, int flat, string name)
    {
        var play = new NonogramGradedLv(track, grade, (NonogramLevelIndex)index);

        Assert.Equal((flat, name), (play.Flat(), play.ToString()));
        Assert.Equal(play, NonogramGradedLv.Unflat(flat));
    }

    [Fact]
    public void Main_levels_and_themes_pack_as_they_are_saved()
    {
        NonogramMainLevel level = NonogramMainTrack.Hard.Level((NonogramLevelIndex)47);

        Assert.Equal(47 << 16 | 1, level.Flat());
        Assert.Equal(level, NonogramMainLevel.Unflat(level.Flat()));
        Assert.Equal(8197, level.GetTrackTheme().Flat());
        Assert.True(NonogramMainTrackTheme.TryUnflat(8197, out NonogramMainTrackTheme theme));
        Assert.Equal(("H005", "H0040"), (theme.ToString(), theme.FirstLevel().ToString()));
        Assert.False(NonogramMainTrackTheme.TryUnflat(16384, out _));
        Assert.False(NonogramLevel.Orgel(level.Index).AsMain(out _));
    }

    [Fact]
    public void An_index_splits_into_a_theme_and_a_place_counted_from_one()
    {
        var (theme, place) = ((NonogramLevelIndex)25).Translate(Normal.LevelPerTheme());

        Assert.Equal((2, 2), (theme.Val(), place.Val()));
        Assert.Equal(25, Normal.Index(theme, place).Val());
    }

    [Theory]
    [InlineData(Normal, 195, 1, 0)]
    [InlineData(Hard, 0, -1, 531)]
    public void Themes_go_round(NonogramTrack track, ushort theme, int offset, ushort reached) =>
        Assert.Equal(reached, NonogramTrackMeta.Rotate(track, (NonogramThemeIndex)theme, offset).Val());

    [Theory]
    [InlineData(Hard, G1, 0, 1)]
    [InlineData(Hard, G1, 1, 2)]
    [InlineData(Hard, G2, 0, 2)]
    [InlineData(Normal, G3, 40, 1)]
    public void Hard_levels_cost_double_except_the_first_climb(
        NonogramTrack track, AscensionGrade grade, ushort index, int toll) =>
        Assert.Equal(toll, new NonogramGradedLv(track, grade, (NonogramLevelIndex)index).AscensionToll().Val);

    [Theory]
    [InlineData(Normal, 1, true)]
    [InlineData(Normal, 2, false)]
    [InlineData(Hard, 0, false)]
    public void The_first_two_normal_levels_are_the_tutorial(NonogramTrack track, ushort index, bool isTutorial) =>
        Assert.Equal(isTutorial, new NonogramStandardLv(track, (NonogramLevelIndex)index).IsTutorial());
}
