namespace Lanternloft.Foundation;

public static class PrimitiveMesh
{
    /// <summary>One triangle without area, for a renderer that must have bounds but draw nothing.</summary>
    public static Mesh DegenerateTriangle => field ??= MakeDegenerateTriangle();

    static Mesh MakeDegenerateTriangle()
    {
        var mesh = new Mesh { Name = nameof(DegenerateTriangle), KeepLoaded = true };
        mesh.Set([Vector3.Zero, Vector3.Zero, Vector3.Zero], uvs: [], colors: [], indices: [0, 1, 2]);
        return mesh;
    }
}
