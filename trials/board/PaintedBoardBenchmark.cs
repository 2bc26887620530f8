namespace Lanternloft.Trials;

/// <summary>
/// Whole frames of the busiest board: input, rules, new meshes and uploads. Boards are saved to memory, not to disk.
/// </summary>
sealed class PaintedBoardBenchmark : IBenchmark
{
    public IEnumerable<Figure> Measure()
    {
        using var board = new PaintedBoard();
        double ms = Timing.ProcessorMillisecondsOf(board.RunFrame);
        yield return new("20 x 20 board, a cell painted a frame: processor time", ms, "ms", "under 4 ms, without the rasteriser");
    }
}
