namespace Lanternloft.GameRules;

/// <summary>Depth coordinates in the tower.</summary>
public static class Z
{
    public static float BoxStuff(int depth) => 0.5f + depth * 0.01f;
}
