namespace Lanternloft.GameRules;

/// <summary>Every cat of the game. The values are saved, so a new cat goes at the end.</summary>
public enum CatType : byte
{
    Normal, Rock, Nerd, Unicorn, Boss, Dino, Tropical, Detective, Space, Wizard,
    Artist, Farmer, Cartoonist, Camper, Scientist, Knitter, Stationmaster, Holiday, Skater, Teatime,
    Picnic, Martial, Busker, Shark, Baker, Snow, Birder, Pirate, Boardgame, Ghost,
    Sleepy, Raincoat, Pilot, Vampire, Vacation, Diver,
}
