using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>A venue's pictures are solved in their order.</summary>
public static class VenueLevels
{
    /// <summary>The number, from 1, of the first picture that is not solved; none once all are.</summary>
    public static int? NextCount(UserData userData, VenueId venue)
    {
        for (int count = 1; count <= VenueUtils.LevelCount; count++)
            if (!userData.NonogramVenueResult.IsCleared(IndexOf(venue, count))) return count;
        return null;
    }

    public static NonogramGradedLv? Next(UserData userData, VenueId venue) => NextCount(userData, venue) is { } count
        ? new NonogramGradedLv(NonogramTrack.Venue, AscensionGrade.None, IndexOf(venue, count))
        : null;

    static NonogramLevelIndex IndexOf(VenueId venue, int count) => venue.Level((NonogramThemeLevel)count);
}
