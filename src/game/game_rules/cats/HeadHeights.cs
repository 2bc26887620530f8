namespace Lanternloft.GameRules;

/// <summary>How high a cat's head is in each pose, in world units above its origin.</summary>
public readonly record struct HeadHeights(float Sit, float Lie, float Bread, float Bindoong)
{
    public static readonly HeadHeights Shared = new(3, 2.2f, 2.2f, 2.2f);

    public float this[CatPoseType pose] => pose switch
    {
        CatPoseType.Sit => Sit,
        CatPoseType.Lie => Lie,
        CatPoseType.Bread => Bread,
        CatPoseType.Bindoong => Bindoong,
        _ => throw new ArgumentOutOfRangeException(nameof(pose), pose, "There is no such pose."),
    };
}
