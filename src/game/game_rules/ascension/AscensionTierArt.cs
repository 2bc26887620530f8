namespace Lanternloft.GameRules;

/// <summary>
/// The badge of a tier, from tier 1. Seven ribbons make a medal and three medals a division.
/// After the last division only the dan keeps counting.
/// </summary>
public static class AscensionTierArt
{
    const int Ribbons = 7, Medals = 3, Divisions = 25;
    const int Graphics = Ribbons * Medals * Divisions;

    /// <summary>The last tier that has a badge of its own.</summary>
    public const AscensionTier Top = (AscensionTier)Graphics;

    public static int ArtIndex(AscensionTier tier) => (int)tier - 1;
    public static int GraphicIndex(AscensionTier tier) => Math.Min(ArtIndex(tier), Graphics - 1);
    public static int Division(AscensionTier tier) => GraphicIndex(tier) / (Ribbons * Medals);
    public static int Medal(AscensionTier tier) => GraphicIndex(tier) / Ribbons % Medals;
    public static byte RibbonColor(AscensionTier tier) => (byte)(ArtIndex(tier) % Ribbons);

    public static int Dan(AscensionTier tier) =>
        ArtIndex(tier) < Graphics ? RibbonColor(tier) + 1 : (int)tier - Graphics + Ribbons;
}
