namespace Lanternloft.GameRules;

/// <summary>The player's marks in every cell. Copies of this value share their cells.</summary>
public readonly struct BoardModel
{
    readonly FillState[] _cells;

    public BoardModel(LevelData level) =>
        (BoardSize, _cells, EssentialX) = (level.Size, level.SeedBoard(), level.SeedEssentialX());

    public BoardModel(GameSnapshot snapshot) =>
        (BoardSize, _cells, EssentialX) = (snapshot.CalculateBoardSize(), snapshot.UnpackCells(), snapshot.EssentialX);

    public int BoardSize { get; }

    public EssentialX EssentialX { get; }

    public FillState this[CellIndex cell]
    {
        get => _cells[cell];
        set => _cells[cell] = value;
    }

    public FillState this[Coord coord] => _cells[coord.Idx(BoardSize)];

    /// <summary>The cells themselves, not a copy.</summary>
    public FillState[] GetCells() => _cells;

    /// <summary>Writes the cell and nothing else. In play, cells change through <see cref="BoardRules"/>.</summary>
    public void Fill(CellIndex cell, FillState state) => _cells[cell] = state;

    public void FillX(IEnumerable<CellIndex> cells)
    {
        foreach (CellIndex cell in cells) _cells[cell] = FillState.X;
    }

    /// <summary>Copies a lane's cells to the front of <paramref name="buffer"/> and returns that part of it.</summary>
    public Span<FillState> Read(Lane lane, Span<FillState> buffer)
    {
        int position = 0;
        foreach (CellIndex cell in lane.Range(BoardSize)) buffer[position++] = _cells[cell];
        return buffer[..BoardSize];
    }
}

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
