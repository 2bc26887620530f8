namespace Lanternloft.UI;

/// <summary>Works on all graphics of a subtree at once.</summary>
public static class GraphicManipulator
{
    static readonly List<UIGraphic> _shared = [];

    static GraphicManipulator() => ProjectContext.Purged += _shared.Clear;

    /// <summary>In tree order, disabled ones too. The next call overwrites the list.</summary>
    public static List<UIGraphic> GetGraphicsInChildrenShared(this SceneObject root, bool includeInactive)
    {
        root.GetAllDown(_shared, includeInactive ? Search.Any : Search.Active);
        return _shared;
    }

    public static void SetGraphicPropertyRecursive(
        this SceneObject root, GraphicMaterialKind kind, Color color, bool includeInactive)
    {
        foreach (UIGraphic graphic in root.GetGraphicsInChildrenShared(includeInactive)) graphic.SetMaterial(kind, color);
    }
}
