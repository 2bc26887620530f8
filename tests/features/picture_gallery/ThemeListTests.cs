using Lanternloft.Features;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Features;

public sealed class ThemeListTests
{
    [Fact]
    public void Every_theme_has_one_place()
    {
        NonogramMainTrackTheme[] all = [.. Enumerable.Range(0, ThemeList.Count).Select(ThemeList.Get)];

        Assert.Equal(Enumerable.Range(0, ThemeList.Count), all.Select(ThemeList.IndexOf));
        Assert.All(NonogramMainTrack.All, track => Assert.Equal(
            Enumerable.Range(0, NonogramTrackMeta.ThemeCount(track)),
            all.Where(t => t.Track == track).Select(t => (int)t.Theme)));
        Assert.Equal("N.01 N.02 H.01 N.03 N.04 H.02 N.05 N.06 N.07 H.03", Themes.Say(all[..10]));
        Assert.Equal("H.84 N.194 N.195 H.85 N.196 H.86 H.87 H.88", Themes.Say(all[276..284]));
    }

    [Theory]
    [InlineData("N.03", 1, "N.02 N.03")]
    [InlineData("H.01", 1, "N.02 H.01 N.03")]
    [InlineData("H.09", 2, "N.02 N.03 H.09")]
    public void A_theme_that_the_filter_hides_still_gets_its_page(string shown, int page, string expected)
    {
        List<NonogramMainTrackTheme> pages = [];
        Assert.Equal(page, GalleryThemeNav.Pages([Themes.Of("N.02"), Themes.Of("N.03")], Themes.Of(shown), pages));
        Assert.Equal(expected, Themes.Say(pages));
    }

    [Theory]
    [InlineData(-0.5f, 0)]
    [InlineData(0.25f, 0.25f)]
    [InlineData(1.25f, 1)]
    [InlineData(7, 1)]
    public void Locked_pages_count_by_how_much_of_them_shows(float position, float share) =>
        Assert.Equal(share, GalleryThemeNav.LockedShare([false, true, true], position));
}

static class Themes
{
    public static NonogramMainTrackTheme Of(string label) =>
        new(label[0] == 'N' ? NonogramMainTrack.Normal : NonogramMainTrack.Hard, (NonogramThemeIndex)(int.Parse(label[2..]) - 1));

    public static string Say(IEnumerable<NonogramMainTrackTheme> themes) =>
        string.Join(' ', themes.Select(NonogramGalleryFormat.ThemeIndex));
}
