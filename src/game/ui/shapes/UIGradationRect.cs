namespace Lanternloft.UI;

/// <summary>A rectangle whose colour changes from bottom to top, as skies do, or from left to right.</summary>
public sealed class UIGradationRect : UIShape
{
    [TemplateField] ColorGradient _gradient = new();
    [TemplateField] bool _horizontal;

    /// <summary>Setting it takes a copy, so the caller may go on changing its own.</summary>
    public ColorGradient Gradient
    {
        get => _gradient;
        set
        {
            _gradient.CopyFrom(value);
            SetVerticesDirty();
        }
    }

    public bool Horizontal
    {
        get => _horizontal;
        set => SetShape(ref _horizontal, value);
    }

    protected override void AddShape(Color color, MeshBuilder builder) =>
        UIGradationMeshGen.Populate(_gradient, _horizontal, Area, color, builder);
}
