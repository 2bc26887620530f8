using Lanternloft.GameRules;
using Lanternloft.Tests.GameRules;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class BoardFitTests
{
    [Theory]
    [InlineData(true, 1440, 1)]
    [InlineData(true, 1080, 1)]
    [InlineData(false, 1440, 1.138)]
    [InlineData(false, 1080, 1.089)]
    public void A_board_grows_into_the_room_that_its_clues_leave(bool isCrowded, float width, double scale)
    {
        using var stage = new BoardStage(Boards.Level(15, cell => !isCrowded || (cell.X + cell.Y) % 2 == 0));
        stage.Board.FitInto(width);

        float left = stage.Board.Rect!.AnchoredPosition.X - (float)scale * stage.Board.ClueLayer.StripLengths.X;
        Assert.Equal(scale, stage.Board.Node.LocalScale.X, 0.001);
        Assert.InRange(left, -width / 2, -500);
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(10, true)]
    public void The_squares_of_a_finished_picture_close_up_unless_they_are_few(int size, bool closeUp)
    {
        using var stage = new BoardStage(Boards.Level(size, cell => cell.X < 3));
        for (int row = 0; row < 2; row++) stage.Draw(FillState.O, (0, row), 3);
        stage.Board.View.PlayFadeOutGrid(0.1f);
        stage.Step(5, seconds: 0.3);

        Screenshot picture = stage.Look();
        bool hasSeams = Enumerable.Range(0, 100).Select(along => along / 100f)
            .Any(along => picture[stage.At(2 * along, along)] != stage.Colors.Board_CellO);
        Assert.Equal(closeUp, !hasSeams);
    }
}
