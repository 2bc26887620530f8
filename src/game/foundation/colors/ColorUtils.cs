namespace Lanternloft.Foundation;

public static class ColorUtils
{
    public static Color Gray(float value, float alpha = 1) => new(value, value, value, alpha);

    public static Color WithA(this Color color, float alpha) => color with { A = alpha };

    /// <summary>All four bytes as one number, red lowest.</summary>
    public static int Flat(this Color32 color) => color.R | color.G << 8 | color.B << 16 | color.A << 24;
}
