namespace Lanternloft.UI;

/// <summary>
/// The cells between columns and rows of cuts. Neighbours share their corners, so no crack can open between them.
/// </summary>
readonly ref struct Lattice(ReadOnlySpan<Cut> columns, ReadOnlySpan<Cut> rows)
{
    readonly ReadOnlySpan<Cut> _columns = columns, _rows = rows;

    /// <summary>Leaves out the middle one of three by three cells.</summary>
    public bool IsHollow { get; init; }

    /// <summary>Lays the sprite on its side: the columns follow each other along y.</summary>
    public bool IsTurned { get; init; }

    public void AddTo(MeshBuilder builder, Color32 color)
    {
        int first = builder.Poses.Count, width = _columns.Length;
        foreach (Cut row in _rows)
        {
            foreach (Cut column in _columns)
                builder.AddVertex(IsTurned ? new(row.At, column.At) : new(column.At, row.At), color, new(column.Uv, row.Uv));
        }

        for (int row = 0; row < _rows.Length - 1; row++)
        {
            for (int column = 0; column < width - 1; column++)
            {
                bool hasArea = _rows[row + 1].At > _rows[row].At && _columns[column + 1].At > _columns[column].At;
                int corner = first + row * width + column;
                if (hasArea && !(IsHollow && row == 1 && column == 1))
                    builder.JoinQuad(corner, corner + 1, corner + width, corner + width + 1);
            }
        }
    }
}
