using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>The order of the pictures: a 5 x 5, a 10, a 15 and a 20, and then the next of each size.</summary>
static class FirstBoardTour
{
    // The normal ones begin behind those with an easy twin, so that no picture comes twice and no two boards share a file.
    static readonly (PictureSet Set, int First)[] _sizes =
        [(PictureSet.Easy, 0), (PictureSet.Normal, PictureSet.Easy.PictureCount), (PictureSet.Hard, 0), (PictureSet.Venue, 0)];

    public static (NonogramLevel Level, bool Easy) At(int stop)
    {
        var (round, size) = Math.DivRem(stop, _sizes.Length);
        var (set, first) = _sizes[size];
        return (set.LevelAt(first + round % (set.PictureCount - first)), set.IsEasy);
    }
}
