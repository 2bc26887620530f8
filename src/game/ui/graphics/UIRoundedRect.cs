namespace Lanternloft.UI;

/// <summary>A rectangle with round corners; a pill or a circle when the radius is larger than fits.</summary>
public sealed class UIRoundedRect : UIGraphic
{
    [TemplateField] float _radius = 16;

    protected override void OnPopulateMesh(Color color, MeshBuilder builder) => builder.AddRoundedRect(Area, _radius, color);
}
