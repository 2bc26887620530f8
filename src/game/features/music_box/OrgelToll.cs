using Lanternloft.GameRules;

namespace Lanternloft.Features;

/// <summary>How a music-box level was paid for.</summary>
/// <param name="Proceeds">Whether it may start.</param>
/// <param name="PlaysWithAd">An ad pays for it, once it has started.</param>
/// <param name="IsPaid">Something was taken already: these gems, or else a filbert.</param>
public readonly record struct OrgelToll(bool Proceeds, bool PlaysWithAd = false, bool IsPaid = false, Gem? Gems = null)
{
    public static OrgelToll Refused => default;
    public static OrgelToll Free => new(Proceeds: true);
    public static OrgelToll Ad => new(Proceeds: true, PlaysWithAd: true);
    public static OrgelToll Filbert => new(Proceeds: true, IsPaid: true);

    public static OrgelToll OfGems(Gem price) => new(Proceeds: true, IsPaid: true, Gems: price);
}
