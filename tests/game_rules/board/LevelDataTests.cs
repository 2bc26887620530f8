using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public class LevelDataTests
{
    [Fact]
    public void Rows_count_from_the_bottom_and_blocks_from_the_left_or_the_bottom()
    {
        LevelData level = Boards.Level("#...# ....# ..... ##..# #####");

        Assert.Equal("0:5", Blocks(Lane.H(0)));
        Assert.Equal("", Blocks(Lane.H(2)));
        Assert.Equal("0:1 4:5", Blocks(Lane.H(4)));
        Assert.Equal("0:2 4:5", Blocks(Lane.V(0)));
        Assert.Equal("0:2 3:5", Blocks(Lane.V(4)));
        Assert.Equal(level.Blocks.Count, level.Blocks.GetBlockRange(Lane.V(4)).End);

        string Blocks(Lane lane) => string.Join(' ', level.Blocks[lane].ToArray());
    }

    [Fact]
    public void A_fresh_board_has_its_hints_and_empty_lanes_crossed_out()
    {
        LevelData level = Boards.Level("##.+# ##.## ..... ##.## .#.##");

        Assert.Equal("__x__" + "__x__" + "xxxxx" + "__x__" + "__xx_", Boards.Text(level.SeedBoard()));
        Assert.False(level.SeedEssentialX()[new(2)]);
    }

    [Fact]
    public void A_large_board_crosses_out_what_is_an_empty_lane_to_one_of_its_quarters()
    {
        LevelData level = Boards.Level(20, cell => cell is not ({ Y: 3, X: >= 10 } or { Y: 5, X: > 0 and < 10 }));
        EssentialX seeded = level.SeedEssentialX();

        Assert.Equal(
            Enumerable.Range(70, 10),
            CellIndexUtils.RangeSquare(20).Where(cell => seeded[cell]).Select(cell => (int)cell));
    }

    [Theory]
    [InlineData(Quadrant.BottomLeft, 2, 3)]
    [InlineData(Quadrant.BottomRight, 12, 3)]
    [InlineData(Quadrant.TopLeft, 2, 13)]
    [InlineData(Quadrant.TopRight, 12, 13)]
    public void A_quarter_has_its_own_part_of_the_picture_and_of_the_hints(Quadrant quadrant, int x, int y)
    {
        LevelData whole = Boards.Level(20, cell => cell == (x, y));
        whole.Hints.AddRange([CellIndexUtils.Idx(x + 1, y, 20), CellIndexUtils.Idx((x + 10) % 20, y, 20)]);

        LevelData quarter = whole.Quarter(quadrant);

        Assert.Equal([new(32)], CellIndexUtils.RangeSquare(10).Where(cell => quarter[cell].IsO()));
        Assert.Equal([new(33)], quarter.Hints);
    }

    [Fact]
    public void A_picture_of_no_known_size_is_refused() =>
        Assert.Throws<ArgumentOutOfRangeException>("length", () => new LevelData(new Color32[36]));

    [Fact]
    public void A_small_coordinate_packs_into_a_byte()
    {
        Assert.Equal(0x53, new Coord(3, 5).Pack());
        Assert.Equal(new Coord(3, 5), Coord.Unpack(0x53));
    }

    [Theory]
    [InlineData(NonogramTrack.Normal, 50, null, 30)]
    [InlineData(NonogramTrack.Normal, 4, 10, 30)]
    [InlineData(NonogramTrack.Normal, 11, 10, 30)]
    [InlineData(NonogramTrack.Normal, 12, 10, 28)]
    [InlineData(NonogramTrack.Normal, 25, 10, 2)]
    [InlineData(NonogramTrack.Normal, 900, 10, 0)]
    [InlineData(NonogramTrack.Hard, 0, null, 0)]
    public void Extra_crosses_dwindle_after_the_easy_boards_were_left(NonogramTrack track, int index, int? leftAt, int count) =>
        Assert.Equal(
            count,
            NonogramGradationHints.ExtraHintCount(new(track, (NonogramLevelIndex)index), (NonogramLevelIndex?)leftAt));

    [Fact]
    public void Extra_crosses_are_always_the_same_and_leave_most_of_the_work_to_the_player()
    {
        LevelData level = Boards.Level(10, cell => cell.X < 5);
        level.Hints.AddRange(Lane.V(9).Range(10));

        List<CellIndex>? crosses = NonogramGradationHints.Create(level, default, null);

        Assert.NotNull(crosses);
        Assert.Equal(16, crosses.Distinct().Count());
        Assert.All(crosses, cell => Assert.InRange(cell.Coord(10).X, 5, 8));
        Assert.Equal(crosses, NonogramGradationHints.Create(level, default, null));
        Assert.Null(NonogramGradationHints.Create(Boards.Level(5, cell => cell.X < 2), default, null));
    }
}
