namespace Lanternloft.UI;

/// <summary>The sizes of buttons, named after the radius of their corners.</summary>
public enum ButtonMetrics : byte { Corner48, Corner22, Corner23, Corner36, Corner42, Round }

/// <param name="Intrusion">The radius of the corners.</param>
/// <param name="ShadeThickness">The height of the band, which is also how far the button sinks.</param>
/// <param name="SpecularSize">The side of the box around the dot of light.</param>
/// <param name="SpecularPosition">That box's distance from the left and the top edge.</param>
public readonly record struct ButtonDimensions(
    float Intrusion, float ShadeThickness, float SpecularSize, Vector2 SpecularPosition)
{
    public static ButtonDimensions Of(ButtonMetrics metrics) => metrics switch
    {
        ButtonMetrics.Corner48 => new(48, 16, 28, new(16, 16)),
        ButtonMetrics.Corner22 => new(22, 8, 12, new(8, 8)),
        ButtonMetrics.Corner23 => new(23, 9, 15, new(9, 8)),
        ButtonMetrics.Corner36 => new(36, 14, 21, new(15, 11)),
        ButtonMetrics.Corner42 => new(42.5f, 21, 28.3f, new(12.85f, 13.85f)),
        ButtonMetrics.Round => new(float.MaxValue, 4, 0, default),
        _ => throw new ArgumentOutOfRangeException(nameof(metrics), metrics, "There is no such size of button."),
    };

    public ButtonDimensions Times(float scale) =>
        new(Intrusion * scale, ShadeThickness * scale, SpecularSize * scale, SpecularPosition * scale);
}
