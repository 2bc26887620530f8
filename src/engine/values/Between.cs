namespace Lanternloft.Engine;

/// <summary>A number that is drawn by chance from two ends. In a template, one number is both.</summary>
public record struct Between(float Min, float Max)
{
    public static implicit operator Between(float constant) => new(constant, constant);

    public readonly float Draw(Rng rng) => rng.Float(Min, Max);
}
