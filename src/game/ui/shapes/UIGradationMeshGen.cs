namespace Lanternloft.UI;

public static class UIGradationMeshGen
{
    /// <summary>Adds one quad for each stretch between two keys of the gradient, tinted with the colour.</summary>
    public static void Populate(ColorGradient gradient, bool horizontal, RectF rect, Color color, MeshBuilder builder)
    {
        for (float from = 0, to; from < 1; from = to)
        {
            to = gradient.NextKeyAfter(from);
            Color32 start = gradient.Evaluate(from) * color, end = gradient.Evaluate(to) * color;
            builder.JoinQuad(
                builder.AddVertex(At(from, 0), start), builder.AddVertex(At(from, 1), start),
                builder.AddVertex(At(to, 0), end), builder.AddVertex(At(to, 1), end));
        }

        Vector2 At(float along, float across) => horizontal ? rect.Point01(along, across) : rect.Point01(across, along);
    }

    /// <summary>The time of the next key of either kind, and 1 at the latest.</summary>
    public static float NextKeyAfter(this ColorGradient gradient, float time)
    {
        float next = 1;
        foreach (ColorStop key in gradient.ColorKeys)
            if (key.Time > time) next = MathF.Min(next, key.Time);
        foreach (AlphaStop key in gradient.AlphaKeys)
            if (key.Time > time) next = MathF.Min(next, key.Time);
        return next;
    }
}
