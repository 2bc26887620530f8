namespace Lanternloft.UI;

/// <summary>
/// Collects the triangles of one graphic; what is added later covers the earlier. <see cref="ShapeMeshes"/> and
/// <see cref="SpriteMeshes"/> add whole shapes.
/// </summary>
public sealed class MeshBuilder
{
    public MeshPosChannel Poses { get; } = new();
    public MeshChannel<Vector2> UVs { get; } = new();
    public MeshChannel<Color32> Colors { get; } = new();
    public MeshIndexChannel Indices { get; } = new();

    /// <summary>
    /// The size of a window pixel in the mesh's units; the edges of shapes fade out over this width. A graphic that reads it
    /// is built again when it is shown at another scale.
    /// </summary>
    public float Feather
    {
        get
        {
            IsFeathered = true;
            return field;
        }
        set => (field, IsFeathered) = (value, false);
    } = 1;

    internal bool IsFeathered { get; private set; }

    /// <summary>Whether there is anything to draw.</summary>
    public bool HasSetUp() => Poses.Count > 0;

    public void SetUp_Empty()
    {
        Poses.SetUpEmpty();
        UVs.SetUpEmpty();
        Colors.SetUpEmpty();
        Indices.SetUpEmpty();
    }

    public void TrimAfter(int vertices, int indices)
    {
        Poses.TrimAfter(vertices);
        UVs.TrimAfter(vertices);
        Colors.TrimAfter(vertices);
        Indices.TrimAfter(indices);
    }

    /// <summary>Exchanges all vertices and triangles, for a modifier that builds its result in a second builder.</summary>
    public void Swap(MeshBuilder other)
    {
        Poses.Swap(other.Poses);
        UVs.Swap(other.UVs);
        Colors.Swap(other.Colors);
        Indices.Swap(other.Indices);
    }

    /// <returns>The number of the vertex.</returns>
    public int AddVertex(Vector2 position, Color32 color, Vector2 uv = default)
    {
        RequireAddressable(Poses.Count + 1);
        Poses.Add(new Vector3(position, 0));
        UVs.Add(uv);
        Colors.Add(color);
        return Poses.Count - 1;
    }

    public void AddTriangle(int a, int b, int c) => Indices.Add((ushort)a, (ushort)b, (ushort)c);

    public void JoinQuad(int bottomLeft, int bottomRight, int topLeft, int topRight)
    {
        AddTriangle(bottomLeft, topLeft, topRight);
        AddTriangle(topRight, bottomRight, bottomLeft);
    }

    /// <summary>An upright quad with hard edges, which meets its neighbours without a seam.</summary>
    public void AddQuad(RectF area, Color32 color, RectF uv = default) => AddQuad(area, color, color, uv);

    /// <inheritdoc cref="AddQuad(RectF, Color32, RectF)"/>
    public void AddQuad(RectF area, Color32 bottom, Color32 top, RectF uv = default) => JoinQuad(
        AddVertex(area.Min, bottom, uv.Min),
        AddVertex(new(area.XMax, area.Y), bottom, new(uv.XMax, uv.Y)),
        AddVertex(new(area.X, area.YMax), top, new(uv.X, uv.YMax)),
        AddVertex(area.Max, top, uv.Max));

    /// <summary>The glyphs of a layout, for a graphic whose texture is that of the layout's font.</summary>
    /// <param name="pivot">Where the layout's pivot comes to lie.</param>
    public void AddText(TextLayout layout, float pixelsPerUnit, Vector2 pivot = default)
    {
        foreach (TextQuad quad in layout.Quads)
            AddQuad(new RectF(pivot + quad.Area.Min / pixelsPerUnit, quad.Area.Size / pixelsPerUnit), quad.Color, quad.Uv);
    }

    public void Fill(Mesh mesh) => mesh.Set(Poses.Edit(), UVs.Edit(), Colors.Edit(), Indices.Edit());

    /// <summary>Gives the renderer a copy of the mesh, and empties the builder.</summary>
    public void SetMeshAndInvalidate(ElementRenderer renderer)
    {
        Mesh mesh = MeshPool.Rent();
        if (HasSetUp()) Fill(mesh);
        renderer.SetMesh(mesh);
        MeshPool.Return(mesh);
        SetUp_Empty();
    }

    /// <summary>Makes the mesh the sprite's own, and empties the builder.</summary>
    public void FillColoredAndInvalidate(Sprite sprite)
    {
        sprite.SetMesh(Poses.Edit(), UVs.Edit(), Indices.Edit(), Colors.Edit());
        SetUp_Empty();
    }

    internal static void RequireAddressable(int vertices)
    {
        if (vertices > ushort.MaxValue + 1)
            throw new InvalidOperationException("A graphic cannot have more than 65,536 vertices; split it into several.");
    }
}
