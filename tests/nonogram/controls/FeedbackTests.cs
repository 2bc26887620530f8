using Lanternloft.GameRules;
using Lanternloft.Nonogram;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class FeedbackTests
{
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Only_a_stroke_that_changes_the_board_is_heard(int column, bool isHeard)
    {
        using var stage = new ControlStage();
        var tap = new MixTap(stage);
        stage.Context.BoardModel.Fill(new Coord(1, 1).Idx(10), FillState.O);

        stage.Click(stage.At(column, 1));

        Assert.Equal(isHeard, tap.Decibels(0.1) > -70);
    }

    [Fact]
    public void A_finished_lane_lights_up_to_its_far_end_and_fades_again()
    {
        using var stage = new ControlStage();
        stage.Drag(stage.At(0, 0), stage.At(8, 0));
        stage.Pass(1);
        Color32 filled = FarEnd();

        stage.Click(stage.At(9, 0));
        stage.Pass(0.35);
        Assert.NotEqual(filled, FarEnd());

        stage.Pass(0.6);
        Assert.Equal(filled, FarEnd());

        Color32 FarEnd() => stage.Look()[(int)stage.At(0, 0).X, (int)stage.At(0, 0).Y];
    }

    [Fact]
    public void The_wave_spreads_from_its_cell_and_ends_on_the_picture()
    {
        using var stage = new ControlStage();
        BoardFill fill = stage.Context.Board.View.BoardFill;
        for (int row = 0; row < 4; row++) stage.Drag(stage.At(0, row), stage.At(9, row), frames: 2);
        stage.RightDrag(stage.At(9, 9), stage.At(9, 9));
        stage.Pass(1);
        Color32[] before = fill.GetColors();

        Task wave = new BoardCompleteFx(stage.Context.LevelData, fill).PlayAsync((0, 0), duration: 1.8f, margin: 1.2f);
        stage.Pass(0.6);
        Assert.Equal((Color32.White, before[9], before[99]), (fill.GetColors()[0], fill.GetColors()[9], fill.GetColors()[99]));

        stage.Finish(wave);
        Assert.All(fill.GetColors()[..40], color => Assert.Equal(Color32.White, color));
        Assert.Equal(before[99] with { A = 0 }, fill.GetColors()[99]);
    }
}
