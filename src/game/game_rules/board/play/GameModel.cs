namespace Lanternloft.GameRules;

/// <summary>One play of one level: the board, and what follows from it. Only the board is ever saved.</summary>
public sealed class GameModel
{
    public GameModel(
        NonogramGradedLv lv, LevelData levelData, BoardModel board, NonogramOptions options, NonogramOptionLocks locks)
    {
        Lv = lv;
        LevelData = levelData;
        BoardModel = board;
        Locks = locks;
        SmartClueCompletion = options.SmartClueCompletion;
        (CompletedLanes, CompletedBlocks) =
            BoardAnalyzer.CreateCompletedLanesAndBlocks(levelData.Blocks, board, SmartClueCompletion);
        Take(options);
    }

    public NonogramGradedLv Lv { get; }

    public LevelData LevelData { get; }

    public BoardModel BoardModel { get; }

    public CompletedLanes CompletedLanes { get; }

    public CompletedBlocks CompletedBlocks { get; }

    public SolvableLanes SolvableLanes { get; } = new();

    public FillWhitelist FillWhitelist { get; } = new();

    public NonogramOptionLocks Locks { get; }

    public bool AutoLineX { get; set; }

    public bool SmartClueCompletion { get; set; }

    public bool SolvableLines { get; set; }

    /// <summary>Applies the player's options, as far as the <see cref="Locks"/> allow, also in the middle of a play.</summary>
    public ClueRedraw Take(NonogramOptions options)
    {
        ClueRedraw redraw = ClueRedraw.None;
        AutoLineX = options.AutoLineX;

        if (SmartClueCompletion != options.SmartClueCompletion)
        {
            SmartClueCompletion = options.SmartClueCompletion;
            CompletedBlocks.CopyFrom(
                BoardAnalyzer.CreateCompletedBlocks(LevelData.Blocks, BoardModel, CompletedLanes, SmartClueCompletion));
            redraw |= ClueRedraw.Completed;
        }

        bool showsSolvable = options.SolvableLines && Locks.SolvableLinesAllowed;
        if (SolvableLines != showsSolvable)
        {
            SolvableLines = showsSolvable;
            BoardAnalyzer.MarkSolvableLanes(this);
            redraw |= ClueRedraw.Solvable;
        }
        return redraw;
    }

    public bool Fillable(CellIndex cell) => BoardModel.IsBlank(cell) && FillWhitelist.Check(cell);

    public bool CheckLevelCompleted() => CompletedLanes.IsLevelCompleted;
}
