using static Lanternloft.GameRules.NonogramSkinKey;

namespace Lanternloft.GameRules;

public static class NonogramSkinUtils
{
    public static readonly IReadOnlyList<NonogramSkinKey> All = Enum.GetValues<NonogramSkinKey>();

    /// <summary>As the skin selector lists them.</summary>
    public static readonly IReadOnlyList<NonogramSkinKey> Ordered =
    [
        SkyDay, SkyNight, FlowerParty, Space, SkyDawn, CheckGreen, CheckRed, CheckYellow, CherryBlossom, LacePink, LaceBlue,
        FruitApple, FruitPineapple, GinghamCheck_Pink, GinghamCheck_Yellow, GinghamCheck_Blue, Jungle, Pool, Tropical,
        TravelLake, TravelDesert, TravelBeach, TravelCity, SpringPond, Raindrop, Beach, TropicalOcean, PumpkinFriends,
        Holiday, SnowTown, Vampire, Catlantis,
    ];

    public static byte Val(this NonogramSkinKey key) => (byte)key;

    /// <summary>The skin of the music-box and venue puzzles cannot be chosen.</summary>
    public static bool IsHidden(this NonogramSkinKey key) => key == Orgel;
}
