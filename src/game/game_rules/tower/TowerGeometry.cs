namespace Lanternloft.GameRules;

/// <summary>Heights in the tower, in world units. Local heights count from the floor of the lowest room.</summary>
public static class TowerGeometry
{
    public const float BoxHeight = 8.96f;
    public const float LobbyHeight = 8.92f;

    /// <summary>The middle of the room on that floor.</summary>
    public static float CalculateBoxLocalY(int floor) => (floor + 0.5f) * BoxHeight;

    public static float CalculateBoxWorldY(int floor) => CalculateBoxLocalY(floor) + LobbyHeight;

    /// <summary>Where the roof sits on a tower of that many rooms.</summary>
    public static float CalculateRoofLocalY(int floor) => floor * BoxHeight;

    public static float CalculateRoofWorldY(int floor) => CalculateRoofLocalY(floor) + LobbyHeight;

    public static int CalculateUnclampedBoxIndexOfLocalY(float localY) => (int)MathF.Round(localY / BoxHeight - 0.5f);
}

public static class TowerCameraWalk
{
    const float ShortestSec = 0.4f, SecPerBox = 0.1f, LongestSec = 1.5f;

    /// <summary>How long the camera takes from one height of the tower to another.</summary>
    public static float Sec(float fromY, float toY) =>
        Math.Min(ShortestSec + Math.Abs(toY - fromY) / TowerGeometry.BoxHeight * SecPerBox, LongestSec);
}

/// <summary>Depth coordinates in the tower.</summary>
public static class Z
{
    public static float BoxStuff(int depth) => 0.5f + depth * 0.01f;
}
