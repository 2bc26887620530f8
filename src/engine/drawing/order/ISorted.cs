namespace Lanternloft.Engine;

/// <summary>What cameras draw in order: world renderers, sorting groups and canvases.</summary>
interface ISorted
{
    int SortingLayer { get; }
    int SortingOrder { get; }
    float Z { get; }
}
