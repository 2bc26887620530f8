using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>What the gift shop's third and fourth slot cost.</summary>
public static class GiftSlotPrice
{
    public static Gold Get(int resultingSlotCount)
    {
        if (resultingSlotCount == 3) return GameConfig.Gift_ThirdSlotPrice;
        if (resultingSlotCount == 4) return GameConfig.Gift_FourthSlotPrice;

        L.E($"Invalid - resultingSlotCount={resultingSlotCount}");
        return Gold.Zero;
    }
}
