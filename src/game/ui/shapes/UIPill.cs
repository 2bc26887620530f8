namespace Lanternloft.UI;

/// <summary>A rectangle whose corners are as round as they can be, whatever its size. A square one is a circle.</summary>
public sealed class UIPill : UIShape
{
    [TemplateField] Corner _corners = Corner.All;

    protected override void AddShape(Color color, MeshBuilder builder) =>
        builder.AddRoundedRect(Area, float.MaxValue, color, _corners);
}
