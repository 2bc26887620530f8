namespace Lanternloft.GameRules;

public enum CatPoseType : byte { Sit, Lie, Bread, Bindoong }

[Flags]
public enum CatPoseMask : byte { Sit = 1, Lie = 2, Bread = 4, Bindoong = 8, All = 15 }

public static class CatPoseUtils
{
    /// <summary>How far to the right of the cat's origin its head is, in world units.</summary>
    public static float GetHeadOffsetX(this CatPoseType value) => value switch
    {
        CatPoseType.Sit => -0.1f,
        CatPoseType.Lie or CatPoseType.Bindoong => 0.9f,
        CatPoseType.Bread => -0.8f,
        _ => throw new ArgumentOutOfRangeException(nameof(value), value, "There is no such pose."),
    };

    extension(CatPoseMask mask)
    {
        public BitField32 ToBitField() => new((uint)mask);
        public bool Intersects(CatPoseMask value) => (mask & value) != 0;

        /// <summary>The first pose of the mask. An empty mask gives 32, which is no pose.</summary>
        public CatPoseType ToPoseType() => (CatPoseType)BitOperations.TrailingZeroCount((uint)mask);
    }
}
