namespace Lanternloft.GameRules;

/// <summary>Where a speech bubble can stand above each cat. Hats, horns and hair take more room.</summary>
public static class CatHeadHeights
{
    const float Clearance = 0.28f;

    public static readonly IReadOnlyList<HeadHeights> ByCat = [.. CatUtils.All.Select(Of)];

    public static float Y(CatType cat, CatPoseType pose) => ByCat[cat.Idx()][pose];
    public static float Top(CatType cat, CatPoseType pose) => Y(cat, pose) - Clearance;

    static HeadHeights Of(CatType cat) => cat switch
    {
        CatType.Rock => new(3.15f, 2.2f, 2.3f, 2.2f),
        CatType.Unicorn => new(3.5f, 2.3f, 2.5f, 2.2f),
        CatType.Teatime or CatType.Vampire => new(3.4f, 2.2f, 2.5f, 2.2f),
        CatType.Snow => new(3.8f, 2.5f, 2.9f, 2.2f),
        CatType.Pirate => new(3.9f, 2.8f, 3, 2.2f),
        CatType.Ghost => new(3.5f, 2.3f, 2.4f, 2.2f),
        _ => HeadHeights.Shared,
    };
}
