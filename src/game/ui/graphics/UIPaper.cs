namespace Lanternloft.UI;

/// <summary>
/// The paper that panels and cards are cut from: a rounded face in the graphic's colour, with a lip and a shadow.
/// The colour's alpha fades all three.
/// </summary>
public sealed class UIPaper : UIGraphic
{
    [TemplateField] float _radius = 24;
    [TemplateField] Color _shade = Color.Clear;

    /// <summary>How much of the shade shows below the face. A negative lip shows it above, which makes a hollow.</summary>
    [TemplateField] float _lip;

    [TemplateField] Color _shadow = Color.Clear;

    /// <summary>How far the shadow reaches below the rectangle.</summary>
    [TemplateField] float _drop;

    public Color Shade
    {
        get => _shade;
        set => SetShape(ref _shade, value);
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        var fade = new Color(1, 1, 1, color.A);
        float below = MathF.Max(_lip, 0);
        builder.AddBand(ShapeMeshes.FaceOf(Area, _lip), _radius, below, below + _drop, _shadow * fade);
        builder.AddLipped(Area, _radius, _lip, color, _shade * fade);
    }
}
