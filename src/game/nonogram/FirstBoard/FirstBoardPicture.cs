using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The solved picture in its colours, which come in as a wave from the top left.</summary>
sealed class FirstBoardPicture : UIGraphic
{
    const float WaveWidth = 0.3f;

    ColorMatrix _picture;
    float _shown;

    /// <param name="shown">How far the wave has come, from 0 to 1.</param>
    public void Show(ColorMatrix picture, float shown)
    {
        SetShape(ref _picture, picture);
        SetShape(ref _shown, shown);
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        int size = _picture.Width;
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(size))
        {
            Coord coord = cell.Coord(size);
            float reachedAt = (coord.X + size - 1 - coord.Y) / (2f * size) * (1 - WaveWidth);
            Color tint = color with { A = Math.Clamp((_shown - reachedAt) / WaveWidth, 0, 1) };
            builder.AddQuad(RectF.Between(Corner(coord), Corner(coord + (1, 1))), _picture.Colors[cell] * tint);
        }

        Vector2 Corner(Coord coord) => Area.Min + Area.Size * coord.VF / size;
    }
}
