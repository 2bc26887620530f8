using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class SkinColorTests
{
    [Theory]
    [InlineData(0.5f, 0.6f, 0.3f)]
    [InlineData(0.95f, 0.9f, 0.6f)]
    [InlineData(0.15f, 0.2f, 0.5f)]
    [InlineData(0.4f, 0.9f, 0.4f)]
    public void A_cell_is_moved_clear_of_the_board(float cell, float board, float expected)
    {
        Color separated = BoardSeparation.Separate(new OkLab(cell, 0, 0).ToSrgb(0.5f), new OkLab(board, 0, 0).ToSrgb(1));

        Assert.Equal(expected, OkLab.FromSrgb(separated).L, 0.002f);
        Assert.Equal(0.5f, separated.A);
    }

    [Fact]
    public void A_vivid_cell_pales_rather_than_change_its_hue()
    {
        Color yellow = Color.FromRgb(0xFFE000);
        OkLab before = OkLab.FromSrgb(yellow), after = OkLab.FromSrgb(BoardSeparation.Separate(yellow, Color.White));

        Assert.Equal(0.7f, after.L, 0.002f);
        Assert.Equal(MathF.Atan2(before.B, before.A), MathF.Atan2(after.B, after.A), 0.01f);
    }

    [Fact]
    public void Colour_blind_mode_shows_one_separated_copy()
    {
        using var stage = new HomeStage();
        var colors = new ColorChipset
        {
            Board_Board = Color32.White,
            Board_CellO = new(255, 200, 120),
            Cell_Shade = new(230, 170, 90),
            Board_CellX = new(1, 2, 3),
            ColorBlind_CellXColor = new(255, 0, 255, 7),
            ColorBlind_HintCellColor = new(255, 1, 255),
        };
        Assert.Same(colors, colors.Shown);

        ColorBlindMode.Enabled = true;
        ColorChipset shown = colors.Shown, again = colors.Shown;
        ColorBlindMode.Enabled = false;

        Assert.Same(shown, again);
        Assert.Equal(0.7f, OkLab.FromSrgb(shown.Board_CellO).L, 0.005f);
        Assert.True(OkLab.FromSrgb(shown.Cell_Shade).L < 0.65f);
        Assert.Equal((colors.Board_CellX, colors.ColorBlind_HintCellColor), (shown.Board_CellX, shown.Hint_Cell));
    }

    [Fact]
    public void Mistakes_and_lost_stars_stand_out_in_every_skin()
    {
        using var stage = new HomeStage();
        Assert.All(NonogramSkinUtils.All, key =>
        {
            ColorChipset colors = ColorsOf(key);
            Assert.Equal(key, colors.Skin);
            Assert.True(Distance(colors.Board_CellError, colors.Board_CellO) > 0.18f, $"{key}: a mistake looks like a cell.");
            Assert.True(Distance(colors.Board_CellError, colors.Board_Board) > 0.3f, $"{key}: a mistake is lost on the board.");
            Assert.True(Distance(colors.StarCont_Slot, colors.StarCont_Star) > 0.11f, $"{key}: a lost star looks lit.");
        });
    }

    [Theory]
    [InlineData(ColorChip.Board_CellO, ColorChip.Board_Board, 4.4f)]
    [InlineData(ColorChip.Board_CellX, ColorChip.Board_Board, 3f)]
    [InlineData(ColorChip.Board_CellO, ColorChip.Board_CellX, 1.4f)]
    [InlineData(ColorChip.Hint_Cell, ColorChip.Board_Board, 2.7f)]
    [InlineData(ColorChip.Hint_Icon, ColorChip.Hint_Cell, 2.7f)]
    [InlineData(ColorChip.Board_GridBold, ColorChip.Board_Board, 2.3f)]
    [InlineData(ColorChip.Board_GridNormal, ColorChip.Board_Board, 1.7f)]
    public void Colour_blind_mode_sets_marks_and_lines_apart_in_every_skin(ColorChip mark, ColorChip ground, float least)
    {
        using var stage = new HomeStage();
        Assert.All(NonogramSkinUtils.All, key =>
        {
            ColorChipset shown = ColorsOf(key).Separated;
            float contrast = Contrast.Of(Seen(shown[mark]), Seen(shown[ground]));
            Assert.True(contrast >= least, $"{key}: {mark} on {ground} has a contrast of only {contrast:F2}.");
        });
    }

    static ColorChipset ColorsOf(NonogramSkinKey key) => B.LoadSync<ColorChipset>(AddressUtils.Of($"ColorChipset_{key}"))!;

    /// <summary>A colour in colour-blind mode, as it looks to eyes that cannot tell red from green.</summary>
    static Color Seen(Color color)
    {
        Vector3 shown = Clamped(Vector3.Transform(new(color.R, color.G, color.B), ColorVision.Correction));
        var light = new Vector3(OkLab.Linear(shown.X), OkLab.Linear(shown.Y), OkLab.Linear(shown.Z));
        Vector3 seen = Vector3.Transform(light, ColorVision.MachadoDeutan);
        return new(OkLab.Encode(seen.X), OkLab.Encode(seen.Y), OkLab.Encode(seen.Z));

        static Vector3 Clamped(Vector3 channels) => Vector3.Clamp(channels, Vector3.Zero, Vector3.One);
    }

    static float Distance(Color one, Color other)
    {
        OkLab a = OkLab.FromSrgb(one), b = OkLab.FromSrgb(other);
        return new Vector3(a.L - b.L, a.A - b.A, a.B - b.B).Length();
    }
}
