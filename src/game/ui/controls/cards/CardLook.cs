namespace Lanternloft.UI;

public enum CardLook : byte { Sectioned, NoShadow, LongShadow, ShortShadow, InteriorCell, MissionBoard, FloorButton }

/// <param name="Inset">The colour of the panel between header and footer, for a card that has one.</param>
public readonly record struct CardStyle(
    Color Face, Color Shade, float ShadeDepth, Color Shadow, float ShadowDepth, float Radius, Color? Inset = null)
{
    /// <summary>How much of the card's height lies below its face.</summary>
    public float Lip => ShadowDepth + ShadeDepth;
}

public static class CardLooks
{
    static readonly Color _face = Color.FromRgb(0xF8BB5C), _shade = Color.FromRgb(0xF8AB53);
    static readonly Color _panelShade = Color.FromRgb(0xECA553), _shadow = Color.FromRgb(0xC27644);

    public static CardStyle Of(CardLook look) => look switch
    {
        CardLook.Sectioned => new(_face, _panelShade, 16, Color.Clear, 0, 12.5f, Color.White),
        CardLook.NoShadow => new(_face, _panelShade, 15.75f, Color.Clear, 0, 13.375f),
        CardLook.LongShadow => new(_face, _shade, 15, _shadow, 14.5f, 14.125f),
        CardLook.ShortShadow => new(_face, _shade, 17, _shadow, 9.875f, 14.5f),
        CardLook.InteriorCell => new(_face, _shade, 17, _shadow, 10, 14.125f),
        CardLook.MissionBoard => new(_face, _panelShade, 23, Color.Clear, 0, 27.5f),
        CardLook.FloorButton => new(_face, _shade, 10, Color.Black with { A = 115 / 255f }, 9.875f, 11.375f),
        _ => throw new ArgumentOutOfRangeException(nameof(look), look, "There is no such look of a card."),
    };
}
