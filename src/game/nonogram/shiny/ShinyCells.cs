using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Nonogram;

/// <summary>Chooses the cells of a play that hide a reward, and remembers them, so that coming back rolls no new ones.</summary>
public sealed class ShinyCells(UserData userData, UserPref userPref, HomeStore homeStore)
{
    // In percent, for no cell, one cell and so on.
    static readonly int[] _normalCounts = [45, 47, 5, 2, 1], _hardCounts = [25, 55, 15, 4, 1];

    bool HasClaimedBefore => userData.Statistics.ShinyCellClaim > 0;

    public List<Coord> RecallOrSample(NonogramGradedLv lv, BoardModel board, bool isReplay, bool isContinued)
    {
        if (!lv.AsMain(out NonogramMainLevel level) || isReplay) return [];
        if (board.BoardSize > UserPref_NonogramShinyCells.MaxBoardSize) return [];
        bool isGathering = userData.PremiumCatGathering.IsProgressible(GameDate.Today());
        if (!isGathering && !NonogramLevelHurdle.SpawnsShinyCells(level)) return [];
        if (lv.IsAscension()) return !isContinued && homeStore.TryConsumeShinyRoll(lv) ? Sample(level, board) : [];

        if (userPref.GetShinyCells(level.Track).TryLoad(level.Index, out List<Coord>? stored))
            return stored?.FindAll(cell => Math.Max(cell.X, cell.Y) < board.BoardSize && board[cell].IsBlank()) ?? [];
        if (isContinued && HasClaimedBefore) return [];

        List<Coord> cells = Sample(level, board);
        Store(lv, cells);
        return cells;
    }

    /// <summary>Ascension levels store nothing.</summary>
    public void Store(NonogramGradedLv lv, IReadOnlyList<Coord> cells)
    {
        if (lv.IsStandard() && lv.AsMain(out NonogramMainLevel level))
            userPref.GetShinyCells(level.Track).Save(level.Index, cells);
    }

    // On a board that is nearly full, fewer may be found than were wanted.
    List<Coord> Sample(NonogramMainLevel level, BoardModel board)
    {
        int wanted = SampleCount(level.Track.IsHard()), size = board.BoardSize;
        List<Coord> cells = [];
        for (int attempt = 0; attempt < 2 * wanted && cells.Count < wanted; attempt++)
        {
            Coord cell = ((CellIndex)Rng.Shared.Int(0, size * size)).Coord(size);
            if (board[cell].IsBlank() && !cells.Contains(cell)) cells.Add(cell);
        }
        return cells;
    }

    int SampleCount(bool isHard)
    {
        if (!HasClaimedBefore) return isHard ? 2 : 1;
        return Prob.SampleDiscrete(100, isHard ? _hardCounts : _normalCounts);
    }
}
