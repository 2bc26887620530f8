using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Where a cat has gone, and when it comes home.</summary>
public readonly record struct Outing(VenueId Venue, StandardTime Until);
