using Lanternloft.GameRules;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class PaintedBoardTests
{
    [Fact]
    public void The_mouse_of_the_benchmark_really_solves_a_board_of_the_largest_size()
    {
        using var board = new PaintedBoard();

        while (board.FramesLeft > 0) board.RunFrame();

        GameModel model = board.Screen.Play!.Model;
        Assert.Equal((20, true), (model.LevelData.Size, model.CheckLevelCompleted()));
    }
}
