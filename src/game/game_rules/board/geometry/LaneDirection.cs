namespace Lanternloft.GameRules;

public enum LaneDirection : byte
{
    Left = 0,
    Down = 1,
    Right = 2,
    Up = 3,
}

public static class LaneDirectionUtils
{
    public static bool IsHorizontal(this LaneDirection direction) => direction is LaneDirection.Left or LaneDirection.Right;
}
