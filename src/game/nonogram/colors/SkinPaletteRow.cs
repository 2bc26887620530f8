using Lanternloft.Content;

namespace Lanternloft.Nonogram;

/// <summary>Gives the palette modifier beside it the row of the board skin.</summary>
public sealed class SkinPaletteRow : Component, IColorChipBinding
{
    public void Apply(ColorChipset colors)
    {
        UIPaletteMaterialModifier palette = SceneObject.Get<UIPaletteMaterialModifier>()!;
        palette.Row = UIPaletteRows.Of(palette.Family, colors.Skin);
    }
}
