using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Tests.GameRules;

namespace Lanternloft.Tests.Nonogram;

public sealed class NonogramContextTests
{
    [Fact]
    public void A_quarter_is_saved_as_part_of_its_whole_board()
    {
        LevelData whole = Boards.Level(20, _ => true), quarter = whole.Quarter(Quadrant.TopRight);
        var play = new NonogramContext
        {
            GameModel = new(default, quarter, new BoardModel(quarter), default, default),
            Input = new(default, default, default),
            Touch = null!,
            Timer = new(bankedSeconds: 5),
            Skin = null!,
            ModeModel = new NonogramModeModel_Standard(payload: 2),
            Quadrant = new(Quadrant.TopRight, new GameSnapshot(whole), whole),
        };
        play.BoardModel.Fill(new Coord(1, 2).Idx(10), FillState.O);

        GameSnapshot saved = play.CreateSnapshot();

        Assert.Equal((FillState.O, 2, null), (saved[new Coord(11, 12).Idx(20)], (int)saved.Payload, saved.Attempt));
    }
}
