using Lanternloft.GameRules;

namespace Lanternloft.Trials;

/// <summary>What the rules cost on the largest board, with every option on that needs the line solver.</summary>
sealed class LineSolverBenchmark : IBenchmark
{
    const int Size = LevelData.MaxSize;

    public IEnumerable<Figure> Measure()
    {
        var rng = new Rng(1);
        var level = new LevelData([.. CellIndexUtils.RangeSquare(Size).Select(cell => cell < Size || rng.Unit() < 0.6f ? Color32.White : default)]);
        var play = new GameModel(default, level, new BoardModel(level), new() { AutoLineX = true, SolvableLines = true }, default);
        var rules = new BoardRules(play);

        yield return new("Solver: a stroke of 20 cells, then all 40 lanes", Timing.MillisecondsOf(StrokeAndSolve), "ms", "well under 1 ms");
        yield return new("Solver: allocated by that", Allocations.Of(StrokeAndSolve), "bytes", "0 bytes");

        void StrokeAndSolve()
        {
            play.BoardModel.GetCells().AsSpan(0, Size).Clear();
            var steps = rules.Stroke(FillState.O, new((0, 0), LaneDirection.Right, Size));
            while (steps.Next(out _)) { }
            BoardAnalyzer.MarkSolvableLanes(play);
        }
    }
}
