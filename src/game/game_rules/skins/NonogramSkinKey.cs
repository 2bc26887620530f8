namespace Lanternloft.GameRules;

/// <summary>The looks of the puzzle board. The values are saved.</summary>
public enum NonogramSkinKey : byte
{
    SkyDay, SkyNight, CheckGreen, CheckRed, CheckYellow, FruitApple, FruitPineapple, SkyDawn, CherryBlossom, LacePink,
    LaceBlue, GinghamCheck_Pink, GinghamCheck_Yellow, GinghamCheck_Blue, Jungle, Pool, Tropical, Holiday, Space, SpringPond,
    Beach, SnowTown, FlowerParty, TropicalOcean, PumpkinFriends, TravelLake, TravelDesert, TravelBeach, TravelCity, Raindrop,
    Orgel, Vampire, Catlantis,
}
