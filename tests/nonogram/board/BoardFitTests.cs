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
}
