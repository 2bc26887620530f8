using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>One mesh for each board size: a quad a cell, whose vertex colour is the cell's index.</summary>
public static class BoardMeshCache
{
    static readonly Dictionary<int, Mesh> _meshes = [];

    public static Mesh Get(int boardSize) =>
        _meshes.TryGetValue(boardSize, out Mesh? mesh) && mesh.IsAlive() ? mesh : _meshes[boardSize] = Build(boardSize);

    static Mesh Build(int boardSize)
    {
        using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
        var side = new Vector2(Coord.CellSize);
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(boardSize))
        {
            var number = new Color32((byte)(cell % 256), (byte)(cell / 256), 0, 0);
            builder.AddQuad(new(cell.Coord(boardSize).VF * side, side), number, uv: RectF.Around(Vector2.Zero, side));
        }

        var mesh = new Mesh { Name = $"Board{boardSize}" };
        builder.Fill(mesh);
        return mesh;
    }
}
