namespace Lanternloft.UI;

/// <summary>
/// Hands the graphic beside it to the nearest <see cref="Clipper"/>, even to one that takes marked graphics only or that
/// stands on the same object.
/// </summary>
public sealed class Clippable : GraphicCompanion
{
    public static void MakeTreeGraphicClippable(SceneObject root)
    {
        foreach (UIGraphic graphic in root.GetGraphicsInChildrenShared(includeInactive: true))
            if (graphic is not UIHitArea) graphic.SceneObject.GetOrAddComponent<Clippable>();
    }

    protected override void OnEnable() => Reassign();

    protected override void OnDisable() => Reassign();

    void Reassign()
    {
        if (GraphicIfAny is { } marked) UIClipRegistry.Reassign(marked);
    }
}
