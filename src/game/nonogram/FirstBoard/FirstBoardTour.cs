using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>The order of the pictures: a 5 x 5, a 10, a 15 and a 20, and then the next of each size.</summary>
static class FirstBoardTour
{
    const int Sizes = 4;

    public static (NonogramLevel Level, bool Easy) At(int stop)
    {
        var (round, size) = Math.DivRem(stop, Sizes);
        return size switch
        {
            0 => (Pick(NonogramTrack.Normal, 0, NonogramTexture.EasyLevelCount), true),

            // Behind those with an easy twin, so that no picture comes twice and no two boards share a file.
            1 => (Pick(NonogramTrack.Normal, NonogramTexture.EasyLevelCount, NonogramMainTrack.Normal.TotalLevelCount()), false),
            2 => (Pick(NonogramTrack.Hard, 0, NonogramMainTrack.Hard.TotalLevelCount()), false),
            _ => (Pick(NonogramTrack.Venue, 0, NonogramTrack.Venue.LevelPerTheme()), false),
        };

        NonogramLevel Pick(NonogramTrack track, int first, int end) => new(track, (NonogramLevelIndex)(first + round % (end - first)));
    }
}
