namespace Lanternloft.GameRules;

/// <summary>The looks of the tower and its sky. The values are saved.</summary>
public enum TowerSkinKey : byte
{
    Day, Night, Sunset,
    Autumn = 6, Winter, Holiday, Space, SpringPond, Island, Snowcat, PirateBay, Halloween, Rain, Vampire, Ocean,
}
