using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>How likely a shiny cell pays in each currency.</summary>
public readonly record struct RewardWeights(int Gold, int Gem, int Pencil, CurrencyType PencilType)
{
    // In percent, for an amount of one, two and so on.
    static readonly int[] _goldAmounts = [60, 30, 10], _gemAmounts = [95, 5];

    public static RewardWeights For(bool ascension, bool gemAccessible, bool pencilInfinite) =>
        new(189, gemAccessible ? 8 : 0, pencilInfinite ? 0 : 3, ascension ? CurrencyType.RainbowPencil : CurrencyType.Pencil);

    public Money Roll() => Prob.SampleDiscrete(Gold + Gem + Pencil, [Gold, Gem, Pencil]) switch
    {
        0 => new(CurrencyType.Gold, 1 + Prob.SampleDiscrete(100, _goldAmounts)),
        1 => new(CurrencyType.Gem, 1 + Prob.SampleDiscrete(100, _gemAmounts)),
        _ => new(PencilType, 1),
    };
}
