namespace Lanternloft.UI;

/// <summary>
/// Gives its material to the graphic beside it, if that is of the kind <see cref="GraphicMaterialKind.Custom"/>.
/// </summary>
public interface ICustomMaterialProvider
{
    Material? ProvideMaterial();
}

public sealed class CustomMaterialProvider : MaterialStage, ICustomMaterialProvider
{
    [TemplateField] Material? _material;

    public Material? Material
    {
        get => _material;
        set
        {
            if (value == _material) return;
            _material = value;
            graphic.SetMaterialDirty();
        }
    }

    public static void Attach(UIGraphic graphic, Material material)
    {
        graphic.material = GraphicMaterialKind.Custom;
        graphic.SceneObject.GetOrAddComponent<CustomMaterialProvider>().Material = material;
    }

    public Material? ProvideMaterial() => _material;
}
