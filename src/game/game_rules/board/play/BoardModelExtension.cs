namespace Lanternloft.GameRules;

/// <summary>Questions about a board.</summary>
public static class BoardModelExtension
{
    extension(BoardModel board)
    {
        public bool IsFilled(CellIndex cell) => board[cell].IsFilled();

        public bool IsFilled(Coord coord) => board[coord].IsFilled();

        public bool IsBlank(CellIndex cell) => board[cell].IsBlank();

        public bool IsBlank(Coord coord) => board[coord].IsBlank();

        public bool IsO(CellIndex cell) => board[cell].IsO();

        public bool IsO(Lane lane, LaneSpan block)
        {
            foreach (int position in block)
                if (!board[lane.GetCoord(position)].IsO()) return false;
            return true;
        }

        public bool AllO(IEnumerable<CellIndex> cells) => cells.All(cell => board.IsO(cell));

        /// <summary>Whether all the lane's blocks are filled. Its crosses do not matter.</summary>
        public bool IsLaneCompleted(LevelBlocks blocks, Lane lane)
        {
            foreach (LaneSpan block in blocks[lane])
                if (!board.IsO(lane, block)) return false;
            return true;
        }

        public void RemoveFilledInplace(List<Coord> coords) => coords.RemoveAll(coord => board.IsFilled(coord));
    }
}
