using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>All that the cells' shader knows of each cell: a row of colours and a row of glyphs, by cell index.</summary>
public sealed class BoardParamTex : IDisposable
{
    public const int Width = 512;

    bool _dirty;

    public BoardParamTex() => Texture.Pixels.Clear();

    public Texture Texture { get; } = new(Width, 2) { Name = "BoardCells", Filter = TextureFilter.Point };

    public ReadOnlySpan<Color32> Colors => Texture.Pixels[..Width];

    public Span<Color32> EditColor()
    {
        _dirty = true;
        return Texture.Pixels[..Width];
    }

    public FillState GlyphOf(CellIndex cell) => (FillState)Glyph(cell).R;

    public void SetGlyph(CellIndex cell, FillState mark) => (Glyph(cell).R, _dirty) = ((byte)mark, true);

    public void SetScale(CellIndex cell, float scale) => (Glyph(cell).G, _dirty) = ((byte)MathF.Round(255 * (1 - scale)), true);

    /// <summary>Uploads the texture if it was edited.</summary>
    public void Commit()
    {
        if (_dirty) Texture.Upload();
        _dirty = false;
    }

    public void Dispose() => Texture.DestroyNow();

    ref Color32 Glyph(CellIndex cell) => ref Texture.Pixels[Width + cell];
}
