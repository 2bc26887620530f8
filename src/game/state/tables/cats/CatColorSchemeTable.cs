using Lanternloft.GameRules;

namespace Lanternloft.State;

public enum CatColorKey : byte
{
    InteriorWall = 3,
    RibbonFront,
    RibbonBack,
    RibbonShade,
    TreasureWall,
    TreasureFloor,
    TreasureCurtain,
    TreasureCurtainShade,
    InteriorFloor,
}

/// <summary>The colours of a cat's room, of its name ribbon and of the stage on which its treasures are shown.</summary>
public readonly record struct CatColorScheme(
    Color24 InteriorWall, Color24 InteriorFloor,
    Color24 RibbonFront, Color24 RibbonBack, Color24 RibbonShade,
    Color24 TreasureWall, Color24 TreasureFloor, Color24 TreasureCurtain, Color24 TreasureCurtainShade)
{
    public Color24 this[CatColorKey key] => key switch
    {
        CatColorKey.InteriorWall => InteriorWall,
        CatColorKey.InteriorFloor => InteriorFloor,
        CatColorKey.RibbonFront => RibbonFront,
        CatColorKey.RibbonBack => RibbonBack,
        CatColorKey.RibbonShade => RibbonShade,
        CatColorKey.TreasureWall => TreasureWall,
        CatColorKey.TreasureFloor => TreasureFloor,
        CatColorKey.TreasureCurtain => TreasureCurtain,
        CatColorKey.TreasureCurtainShade => TreasureCurtainShade,
        _ => throw new ArgumentOutOfRangeException(nameof(key), key, "A cat has no such colour."),
    };
}

public sealed class CatColorSchemeTable(IEnumerable<CatColorScheme> rows) : RowTable<CatColorScheme>(rows)
{
    public CatColorScheme this[CatType cat] => Data[cat.Idx()];
}
