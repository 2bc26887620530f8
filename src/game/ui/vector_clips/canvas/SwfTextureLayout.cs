namespace Lanternloft.UI;

/// <summary>The texture that a clip is flattened into. Its sizes come in coarse steps, so that it is seldom replaced.</summary>
/// <param name="Area">What it covers, in the graphic's units.</param>
readonly record struct SwfTextureLayout(int Width, int Height, RectF Area)
{
    const float DensityStep = 0.25f;
    const int SideStep = 16;

    /// <param name="bounds">In clip units.</param>
    /// <param name="density">Window pixels for each unit of the graphic.</param>
    public static SwfTextureLayout For(Box3 bounds, float density)
    {
        RectF shown = bounds.Front;
        density = MathF.Max(1, MathF.Ceiling(density / DensityStep)) * DensityStep;
        Vector2 pixels = shown.Size * UISwfGraphic.PixelsPerUnit * density;
        var size = new Vector2(Side(pixels.X), Side(pixels.Y));

        float excess = MathF.Max(size.X, size.Y) / UISwfGraphic.MaxTextureSize;
        if (excess > 1) (size, density) = (new(Capped(size.X / excess), Capped(size.Y / excess)), density / excess);
        return new((int)size.X, (int)size.Y, RectF.Around(shown.Center * UISwfGraphic.PixelsPerUnit, size / density));

        static float Side(float pixels) => MathF.Max(1, MathF.Ceiling(pixels / SideStep)) * SideStep;

        static float Capped(float side) => MathF.Min(MathF.Ceiling(side), UISwfGraphic.MaxTextureSize);
    }
}
