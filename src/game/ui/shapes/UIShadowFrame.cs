namespace Lanternloft.UI;

/// <summary>A square-cornered frame in the graphic's colour, with a shadow that shows only outside of it.</summary>
public sealed class UIShadowFrame : UIShape
{
    [TemplateField] float _width = 20;
    [TemplateField] bool _fill;
    [TemplateField] Color _fillColor = Color.White;
    [TemplateField] Vector2 _shadowOffset = new(6, -6);
    [TemplateField] Color _shadowColor = new(0, 0, 0, 0.5f);

    protected override void AddShape(Color color, MeshBuilder builder) =>
        ShadowFrameMeshGen.Populate(Area, new(_width, color, _fill, _fillColor, _shadowOffset, _shadowColor), builder);
}
