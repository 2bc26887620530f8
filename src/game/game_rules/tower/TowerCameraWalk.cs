namespace Lanternloft.GameRules;

public static class TowerCameraWalk
{
    const float ShortestSec = 0.4f, SecPerBox = 0.1f, LongestSec = 1.5f;

    /// <summary>How long the camera takes from one height of the tower to another.</summary>
    public static float Sec(float fromY, float toY) =>
        Math.Min(ShortestSec + Math.Abs(toY - fromY) / TowerGeometry.BoxHeight * SecPerBox, LongestSec);
}
