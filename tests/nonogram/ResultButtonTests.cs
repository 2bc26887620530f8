using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using static Lanternloft.Nonogram.NonogramResultButtons;

namespace Lanternloft.Tests.Nonogram;

public sealed class ResultButtonTests
{
    const int Last = -1;

    [Theory]
    [InlineData(0, "", TutorialNextLevel)]
    [InlineData(1, "broke", TutorialDone)]
    [InlineData(0, "replay", NextLevel)]
    [InlineData(0, "plain", Home)]
    [InlineData(9, "replay gallery intro", Gallery)]
    [InlineData(9, "gallery", NextLevel)]
    [InlineData(9, "intro", Home)]
    [InlineData(9, "broke", Home)]
    [InlineData(9, "broke graded", NextLevel)]
    [InlineData(9, "graded disabled", Home)]
    [InlineData(Last, "", Home)]
    [InlineData(Last, "cleared", WaitForUpdates)]
    [InlineData(Last, "cleared replay", Home)]
    public void The_way_on_follows_the_play_and_the_player(int index, string traits, NonogramResultButtons expected)
    {
        var lv = new NonogramGradedLv(
            NonogramTrack.Normal, Is("graded") ? AscensionGrade.G1 : AscensionGrade.None,
            index == Last ? NonogramTrackMeta.LastLevelIndex(NonogramMainTrack.Normal) : (NonogramLevelIndex)index);
        var context = new NonogramResultContext(
            lv, new(), Is("gallery") ? NonogramEntry.Gallery : NonogramEntry.Home, Is("replay"), PlainResult: Is("plain"));
        var facts = new NonogramResultFacts(Is("intro"), Is("cleared"), Is("broke"));

        Assert.Equal(expected, NonogramResultButtonCombo.ResolveButtons(context, Is("disabled"), facts));

        bool Is(string trait) => traits.Contains(trait);
    }
}
