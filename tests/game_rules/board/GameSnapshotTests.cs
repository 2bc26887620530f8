using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public class GameSnapshotTests
{
    static readonly LevelData _large = Boards.Level(20, cell => cell is not { Y: 0, X: < 10 } && (cell.X + cell.Y) % 3 != 0);

    [Theory]
    [InlineData(5, 8)]
    [InlineData(10, 26)]
    [InlineData(15, 58)]
    [InlineData(20, 151)]
    public void Any_board_comes_back_from_a_few_bytes(int size, int length)
    {
        var rng = new Rng(1);
        FillState[] cells = [.. CellIndexUtils.RangeSquare(size).Select(_ => (FillState)rng.Int(0, 4))];

        foreach (GradedAttempt? attempt in new GradedAttempt?[] { null, new(3.5f, null), new(0, (Second)90) })
        {
            var read = new GameSnapshot(GameSnapshot.Pack(cells, payload: 2, attempt, default));

            Assert.Equal(attempt is null ? length : length + 8, read.Bytes.Length);
            Assert.Equal(cells, new BoardModel(read).GetCells());
            Assert.Equal((2, attempt), (read.Payload, read.Attempt));
        }
    }

    [Theory]
    [InlineData(300, "036C000000000040" + "000048412C010000")]
    [InlineData(null, "036C000000000040" + "00004841FFFF0000")]
    public void The_bytes_lie_as_in_the_files_that_players_have(int? limit, string hex)
    {
        FillState[] cells = Boards.Cells("Ox?_".PadRight(24, '_') + "O");

        Assert.Equal(hex, Convert.ToHexString(GameSnapshot.Pack(cells, payload: 3, new(12.5f, (Second?)limit), plane: default)));
    }

    [Fact]
    public void A_large_board_keeps_the_crosses_it_was_given_apart_from_the_players()
    {
        var board = new BoardModel(_large);
        board.Fill(new(12), FillState.X);

        var snapshot = new GameSnapshot(board.GetCells(), 0, null, board.EssentialX);

        Assert.Equal([0xFF, 0x03, 0], snapshot.Bytes[101..104]);
        Assert.True(new BoardModel(snapshot).EssentialX[new(9)]);
        Assert.False(new BoardModel(snapshot).EssentialX[new(12)]);
        Assert.False(snapshot.IsPristine(_large));
    }

    [Theory]
    [InlineData(10, FillState.O, true)]
    [InlineData(10, FillState.X, false)]
    [InlineData(12, FillState.O, false)]
    [InlineData(12, FillState.Marker, true)]
    [InlineData(0, FillState.Blank, false)]
    public void A_board_is_valid_while_no_cell_contradicts_the_level(int cell, FillState state, bool isValid)
    {
        FillState[] cells = _large.SeedBoard();
        cells[cell] = state;

        Assert.Equal(isValid, new GameSnapshot(cells, 0, null, _large.SeedEssentialX()).IsValid(_large));
    }

    [Theory]
    [InlineData(0, null, false)]
    [InlineData(0, 10f, true)]
    [InlineData(1, 90f, false)]
    [InlineData(1, 90.1f, true)]
    public void A_graded_play_without_hearts_or_time_is_forfeit(byte payload, float? elapsed, bool isForfeit)
    {
        GradedAttempt? attempt = elapsed is { } seconds ? new(seconds, (Second)90) : null;

        Assert.Equal(isForfeit, new GameSnapshot(FillStateUtils.Square(5), payload, attempt, default).IsForfeit);
    }

    [Fact]
    public void Four_quarters_played_alone_finish_the_large_board()
    {
        var whole = new GameSnapshot(_large);
        foreach (Quadrant quadrant in Quadrants.All)
        {
            Assert.True(whole.WithQuarter(quadrant, whole.Quarter(quadrant)).ContentEquals(whole));
            Assert.Equal(0, BoardProgress.Of(whole, _large, quadrant).Percent);

            LevelData level = _large.Quarter(quadrant);
            var play =
                new GameModel(default, level, new BoardModel(whole.Quarter(quadrant)), new() { AutoLineX = true }, default);
            foreach (CellIndex cell in CellIndexUtils.RangeSquare(10).Where(cell => level[cell].IsO()))
                new BoardRules(play).Draw(FillState.O, new(cell.Coord(10)));
            whole = whole.WithQuarter(quadrant, new(play.BoardModel.GetCells(), 2, null, default));

            Assert.True(play.CheckLevelCompleted());
            Assert.True(BoardProgress.Of(whole, _large, quadrant).IsDone);
        }

        Assert.True(whole.IsValid(_large));
        Assert.True(whole.EssentialX[new(0)]);
        Assert.Equal((100, 2), (BoardProgress.Of(whole, _large).Percent, whole.Payload));
    }

    [Fact]
    public void The_clock_of_a_graded_play_runs_on_from_quarter_to_quarter()
    {
        var attempt = new GradedAttempt(12.5f, (Second)90);
        var played = new GameSnapshot(FillStateUtils.Square(10), payload: 1, attempt, plane: default);

        GameSnapshot whole = new GameSnapshot(_large).WithQuarter(Quadrant.TopLeft, played);

        Assert.Equal(attempt, whole.Quarter(Quadrant.TopRight).Attempt);
    }

    [Theory]
    [InlineData(5, 30)]
    [InlineData(20, 8)]
    public void The_thumbnail_shows_filled_cells_on_a_grid(int size, int texelsPerCell)
    {
        var snapshot = new GameSnapshot(Boards.Cells("xO".PadRight(size * size, '?')), 0, null, default);
        var pixels = new Color32[size * size];

        Assert.True(BoardProgressPicture.Paint(Boards.Level(size, _ => true), snapshot, pixels));
        Color32[] texels = BoardProgressPicture.Texels(size, pixels, out int side);

        Assert.Equal(size * texelsPerCell + 1, side);
        Assert.Equal(
            [110, 0, 110, 255, 110],
            new[] { 0, 1, texelsPerCell, texelsPerCell + 1, side - 1 }.Select(x => (int)texels[side + x].A));
        Assert.Equal((texelsPerCell - 1) * (texelsPerCell - 1), texels.Count(texel => texel.A == 255));
    }
}
