namespace Lanternloft.Engine;

/// <summary>The numbers of <see cref="SceneObject.Layer"/>. Cameras and hit tests choose layers by a mask of bits.</summary>
public static class Layers
{
    public const int Count = 32;

    public const int Default = 0;
    public const int UI = 5;
    public const int Background = 7;
    public const int ChoreItem = 8;
    public const int CatActor = 9;
    public const int WorldCanvas = 10;
    public const int WorldTouchable = 11;
    public const int EditorOverlay = 12;
    public const int Letterbox = 13;

    public const int InteractableMask = 1 << UI | 1 << ChoreItem | 1 << CatActor | 1 << WorldCanvas | 1 << WorldTouchable;
}
