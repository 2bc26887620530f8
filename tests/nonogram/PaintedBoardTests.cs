using Lanternloft.GameRules;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class PaintedBoardTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void The_mouse_of_the_benchmark_really_solves_a_board_of_the_largest_size(float zoom)
    {
        using var board = new PaintedBoard();
        board.Begin(zoom);

        while (board.FramesLeft > 0) board.Paint();

        GameModel model = board.Sheet.GameModel;
        Assert.Equal((20, true), (model.LevelData.Size, model.CheckLevelCompleted()));
    }
}
