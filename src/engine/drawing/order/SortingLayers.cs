namespace Lanternloft.Engine;

/// <summary>The ids of the sorting layers. A layer counts before any sorting order.</summary>
public static class SortingLayers
{
    public const int Normal = 0;

    /// <summary>For things that are lifted above everything else.</summary>
    public const int Lift = 230932987;

    /// <summary>Layers of greater value draw later. An unknown id counts as the normal layer.</summary>
    public static int ValueOf(int id) => id == Lift ? 1 : 0;
}
