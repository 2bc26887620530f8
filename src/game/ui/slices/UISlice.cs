namespace Lanternloft.UI;

/// <summary>A sprite that is stretched, sliced, mirrored or tiled to fill the rectangle.</summary>
public sealed class UISlice : UIImageBase
{
    [TemplateField] UISliceMethod _method = UISliceMethod.Identity;
    [TemplateField] float _borderMultiplier = 1;

    public UISliceMethod Method
    {
        get => _method;
        set => SetShape(ref _method, value);
    }

    /// <summary>Scales the borders and caps, so that one sprite serves several corner radii.</summary>
    public float BorderMultiplier
    {
        get => _borderMultiplier;
        set => SetShape(ref _borderMultiplier, value);
    }

    protected override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder) =>
        UISliceMeshGen.Populate(_method, Area, sprite, _borderMultiplier, color, builder);
}
