namespace Lanternloft.UI;

/// <summary>A rectangle with round corners. A radius that is larger than fits is cut down.</summary>
public sealed class UIRoundedRect : UIShape
{
    [TemplateField] float _radius = 16;
    [TemplateField] Corner _corners = Corner.All;

    public float Radius
    {
        get => _radius;
        set => SetShape(ref _radius, value);
    }

    public Corner Corners
    {
        get => _corners;
        set => SetShape(ref _corners, value);
    }

    protected override void AddShape(Color color, MeshBuilder builder) => builder.AddRoundedRect(Area, _radius, color, _corners);
}
