namespace Lanternloft.GameRules;

/// <summary>One more than the number of main missions completed.</summary>
public enum TowerLevel : byte { First = 1, Last = 110 }

public static class TowerLevelUtils
{
    public static string Str(this TowerLevel level) => ((byte)level).ToString();
    public static int ToIndex(this TowerLevel level) => level - TowerLevel.First;
}
