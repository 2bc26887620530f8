using Lanternloft.Content;
using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.Tests.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class HintTests
{
    static int Crosses(ControlStage stage) => stage.Context.BoardModel.GetCells().Count(cell => cell.IsX());

    static HintButton ButtonOf(ControlStage stage) => stage.Area.GetDown<HintButton>()!;

    [Fact]
    public void Hints_are_open_cells_that_stay_empty_and_were_not_excluded()
    {
        LevelData level = Boards.Level("##### ##### ##### ##### #.+..");
        var board = new BoardModel(level);
        board[new Coord(1, 0).Idx(5)] = FillState.Marker;

        Coord[] cells = NonogramHinter.SampleHints(level, board, 5, [new Coord(4, 0).Idx(5)], out bool leavesMore);

        Assert.Equal([1, 3], cells.Select(cell => cell.X).Order());
        Assert.False(leavesMore);
    }

    [Fact]
    public void A_hint_is_paid_for_and_locks_input_until_five_cells_are_crossed()
    {
        using var stage = new ControlStage();
        Assert.Equal("10", ButtonOf(stage).SceneObject.GetDown<LText>()!.ShownText);

        stage.Click(ButtonOf(stage));
        stage.Pass(1);
        Assert.Equal((0, false), (Crosses(stage), stage.Context.Touch.Active));

        stage.Pass(0.4);
        Assert.Equal((5, 10 - GameConfig.Hint_Cost), (Crosses(stage), stage.Player.Wallet.HintItem));
        Assert.True(stage.Context.Touch.Active && ButtonOf(stage).IsAvailable());
    }

    [Fact]
    public void A_zoomed_board_shows_all_of_itself_before_a_hint_points_anything_out()
    {
        using var stage = new ControlStage(new() { PinchZoom = true });
        NonogramBoard board = stage.Context.Board;
        board.Zoom!.Set(board.Zoom.MaxZoom, Vector2.Zero);

        stage.Click(ButtonOf(stage));
        stage.StepUntil(() => board.View.HintsRoot.ChildCount > 0);

        Assert.Equal(1, board.Zoom.Zoom);
    }

    [Fact]
    public void A_hint_leaves_a_shiny_cell_to_the_player()
    {
        using var home = new HomeStage();
        home.Session.IsWatched = false;
        NonogramGradedLv lv = PuzzleShelf.Reach(home.Player, NonogramMainTrack.Hard, 1);
        LevelData level = NonogramLevelLoader.CreateLevelData(lv.Level, false);
        Coord[] empty = NonogramHinter.SampleHints(level, new BoardModel(level), int.MaxValue, null, out _);
        home.Get<ShinyCells>().Store(lv, [empty[0]]);
        home.Get<NonogramInception>().StartAsync_Default(lv).Forget();
        home.Pass(2);
        var screen = home.Get<ActivityManager>().FirstOrDefault<NonogramActivity>()!;
        foreach (Coord cell in empty[2..]) screen.Ctx.Play.Reveal(cell);

        home.Click(screen.SceneObject.GetDown<HintButton>()!);
        home.Pass(1.5);

        Assert.Equal((FillState.Blank, FillState.X), (screen.Ctx.BoardModel[empty[0]], screen.Ctx.BoardModel[empty[1]]));
    }

    [Fact]
    public void A_hint_is_paid_only_once_its_crosses_are_saved()
    {
        using var home = new HomeStage();
        NonogramContext play = home.StartPuzzle().Ctx;
        int? savedWhenPaid = null;
        home.Get<TransactionNotifier>().SubscribeCommand(home, CommandType.HintItemUse, _ =>
            savedWhenPaid = new BoardModel(home.Get<NonogramSnapshotStore>().LoadOrCreateSnapshotInMemory(play.Lv, play.LevelData))
                .GetCells().Count(cell => cell.IsX()));

        home.Click(play.Activity.SceneObject.GetDown<HintButton>()!);
        home.StepUntil(() => savedWhenPaid is not null);

        Assert.InRange(savedWhenPaid!.Value, 3, int.MaxValue);
    }

    [Fact]
    public void An_error_costs_no_hint_and_gives_the_button_and_the_input_back()
    {
        using var stage = new ControlStage();
        using var log = new LogCapture();
        stage.Context.Play = null!;

        stage.Click(ButtonOf(stage));
        stage.Pass(2);

        Assert.Single(log.Messages);
        Assert.True(ButtonOf(stage).IsAvailable() && stage.Context.Touch.Active);
        Assert.Equal(10, stage.Player.Wallet.HintItem);
    }

    [Theory]
    [InlineData(true, 10)]
    [InlineData(false, 0)]
    public void Without_stock_a_refill_is_offered_while_the_clock_stands(bool accepts, int stock)
    {
        using var stage = new ControlStage();
        stage.Player.Wallet.SetHintItem(0);
        stage.Click(ButtonOf(stage));
        stage.Pass(1);
        Assert.True(stage.Context.Timer.IsPaused);

        List<Clickable> buttons = [];
        stage.Root.SceneObject.GetAllDown(buttons, Search.ActiveAndEnabled);
        stage.Click(buttons.Single(button => button.Name == (accepts ? "YesButton" : "NoButton")));
        stage.StepUntil(() => !stage.Context.Timer.IsPaused);
        stage.Pass(1);

        Assert.Equal((stock, 0, false), (stage.Player.Wallet.HintItem, Crosses(stage), stage.Context.Timer.IsPaused));
        Assert.True(ButtonOf(stage).IsAvailable());
    }

    [Fact]
    public void The_bulb_beckons_after_18_seconds_without_a_stroke_until_the_next()
    {
        using var stage = new ControlStage();
        stage.Step(100, seconds: 0.1);
        stage.Click(stage.At(1, 1));
        stage.Step(170, seconds: 0.1);
        Assert.False(ButtonOf(stage).IsFocused);

        stage.Step(20, seconds: 0.1);
        Assert.True(ButtonOf(stage).IsFocused);

        stage.Click(stage.At(2, 1));
        Assert.False(ButtonOf(stage).IsFocused);
    }
}
