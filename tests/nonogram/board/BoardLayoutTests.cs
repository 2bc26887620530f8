using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Tests.GameRules;

namespace Lanternloft.Tests.Nonogram;

public sealed class BoardLayoutTests
{
    [Theory]
    [InlineData(2000, 85.025, 319.83, -100.7, 1, 1, 627.24)]
    [InlineData(1920, 45.025, 279.83, -100.7, 1, 1, 627.24)]
    [InlineData(1820, 45.025, 197, -83.53, 1, 1, 594.41)]
    [InlineData(1720, 12, 197, -77.37, 0.8, 0.99669, 640.086)]
    public void A_low_playfield_gives_up_its_spaces_before_the_title_and_the_board(
        float height, double top, double bottom, double widgetY, double titleScale, double scale, double containerTop)
    {
        var layout = PlayfieldLayout.Solve(height, ControlLayout.Touch);

        Assert.Equal(top, layout.TopMarginGiven, 0.01);
        Assert.Equal(bottom, layout.BottomMarginGiven, 0.01);
        Assert.Equal(widgetY, layout.TitleWidgetY, 0.01);
        Assert.Equal(titleScale, layout.TitleScale, 0.0001);
        Assert.Equal(scale, layout.ContainerScale, 0.0001);
        Assert.Equal(containerTop, layout.ContainerTop, 0.01);
    }

    [Theory]
    [InlineData("__________", "0 4", "4 8")]
    [InlineData("OOOx______", "4", "8")]
    [InlineData("x_______OO", "1", "4")]
    [InlineData("OO_______x", "0 4", "3 7")]
    [InlineData("xOOOxxOOxx", "", "")]
    [InlineData("OOOxxxxxx_", "0 4", "4 8")]
    public void The_open_blocks_of_a_lane_are_packed_to_both_ends(string marks, string earliest, string latest)
    {
        FillState[] cells = Boards.Cells(marks);
        LaneSpan[] blocks = [new(1, 4), new(6, 8)];

        var (open, unsettled) = LanePacking.Open(cells, blocks);
        int[] first = new int[blocks[unsettled].Length], last = [.. first];
        LanePacking.Pack(blocks.AsSpan(unsettled), open, first, last);

        Assert.Equal((earliest, latest), (string.Join(' ', first), string.Join(' ', last)));
    }

    [Theory]
    [InlineData(1, -300, 0, 0, 9)]
    [InlineData(2, 50, 0, 0, 4)]
    [InlineData(2, -90, -90, 0, 4)]
    [InlineData(2, -110, -110, 1, 5)]
    [InlineData(2, -5000, -1000, 5, 9)]
    public void The_board_always_fills_its_window_and_shows_the_cells_whose_middles_lie_in_it(
        float zoom, float asked, float pan, int first, int last)
    {
        BoardViewport viewport = new BoardViewport(Size: 10, Length: 1000).At(zoom, new(asked));

        Assert.Equal((new Vector2(pan), (new Coord(first, first), new Coord(last, last))), (viewport.Pan, viewport.Shown));
    }

    [Fact]
    public void There_is_no_layout_for_other_sizes() => Assert.StartsWith(
        "Invalid board size.", Assert.Throws<ArgumentOutOfRangeException>(() => BoardConfigRepo.Get(12)).Message);
}
