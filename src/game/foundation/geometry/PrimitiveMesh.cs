namespace Lanternloft.Foundation;

public static class PrimitiveMesh
{
    /// <summary>One triangle without area, for a renderer that must have bounds but draw nothing.</summary>
    public static Mesh DegenerateTriangle => field ??= MakeDegenerateTriangle();

    /// <summary>From -1 to 1, with the whole texture on it.</summary>
    public static Mesh Quad => field ??= MakeQuad();

    static Mesh MakeQuad()
    {
        var mesh = new Mesh { Name = nameof(Quad) };
        mesh.Set(
            [new(-1, -1, 0), new(1, -1, 0), new(-1, 1, 0), new(1, 1, 0)], uvs: [new(0, 0), new(1, 0), new(0, 1), new(1, 1)],
            colors: [], indices: [0, 2, 1, 2, 3, 1]);
        return mesh;
    }

    static Mesh MakeDegenerateTriangle()
    {
        var mesh = new Mesh { Name = nameof(DegenerateTriangle) };
        mesh.Set([Vector3.Zero, Vector3.Zero, Vector3.Zero], uvs: [], colors: [], indices: [0, 1, 2]);
        return mesh;
    }
}
