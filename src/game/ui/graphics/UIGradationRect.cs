namespace Lanternloft.UI;

/// <summary>A rectangle whose colour changes from its bottom to its top, as skies do.</summary>
public sealed class UIGradationRect : UIGraphic
{
    [TemplateField] ColorGradient _gradient = new();

    public ColorGradient Gradient
    {
        get => _gradient;
        set
        {
            _gradient = value;
            SetVerticesDirty();
        }
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        for (float from = 0, to; from < 1; from = to)
        {
            to = NextKeyAfter(from);
            var band = new RectF(Area.X, Area.Y + Area.Height * from, Area.Width, Area.Height * (to - from));
            builder.AddQuad(band, _gradient.Evaluate(from) * color, _gradient.Evaluate(to) * color);
        }
    }

    float NextKeyAfter(float time)
    {
        float next = 1;
        foreach (ColorStop key in _gradient.ColorKeys)
            if (key.Time > time) next = MathF.Min(next, key.Time);
        foreach (AlphaStop key in _gradient.AlphaKeys)
            if (key.Time > time) next = MathF.Min(next, key.Time);
        return next;
    }
}
