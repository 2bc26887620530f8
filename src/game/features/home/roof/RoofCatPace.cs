namespace Lanternloft.Features;

/// <summary>How roof cats come and go.</summary>
/// <param name="Patience">How long the player must look at the roof before the first one comes.</param>
/// <param name="Away">How long a seat stays empty.</param>
/// <param name="Stay">How long a cat sits.</param>
public readonly record struct RoofCatPace(SecRange Patience, SecRange Away, SecRange Stay)
{
    public static RoofCatPace Leisurely => new(new(2, 60), new(6, 14), new(4, 10));
}

public readonly record struct SecRange(float Min, float Max)
{
    public float Roll() => Rng.Shared.Float(Min, Max);
}
