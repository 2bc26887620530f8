namespace Lanternloft.UI;

/// <summary>
/// Sways a graphic like a hanging cloth: its top stays, and the lower a point lies the further it moves sideways.
/// </summary>
public sealed class BendMeshEffect : UIMeshEffect
{
    /// <summary>How far the bottom moves, as a share of the height.</summary>
    [TemplateField] float _sway;

    [TemplateField] float _strength = 1;

    /// <summary>1 shears; the higher, the more of the bend lies near the bottom.</summary>
    [TemplateField] float _power = 2;

    /// <summary>The heights between which it bends. While they are equal, those of the mesh count.</summary>
    [TemplateField] float _top;

    /// <inheritdoc cref="_top"/>
    [TemplateField] float _bottom;

    /// <summary>How often each triangle is cut into four beforehand.</summary>
    [TemplateField] int _subdivisions = 3;

    public float Sway
    {
        get => _sway;
        set => SetShape(ref _sway, value);
    }

    public override void ModifyMesh(MeshBuilder builder)
    {
        float amount = _sway * _strength;
        if (amount.Approximately(0) || builder.Indices.Count == 0) return;

        RectF bounds = builder.Poses.CalculateBoundingRect();
        (float top, float height) = _top.Approximately(_bottom) ? (bounds.YMax, bounds.Height) : (_top, _top - _bottom);
        if (height <= 0) return;

        for (int pass = 0; pass < _subdivisions && builder.Poses.Count + 2 * builder.Indices.Count <= ushort.MaxValue; pass++)
            Subdivide(builder);
        foreach (ref Vector3 place in builder.Poses.Edit())
            place.X += height * amount * MathF.Pow(Math.Clamp((top - place.Y) / height, 0, 1), _power);
    }

    /// <summary>Keeps the triangles' order, so that what covered something still does.</summary>
    static void Subdivide(MeshBuilder builder)
    {
        using var _ = MeshBuilderPool.Rent(out MeshBuilder coarse);
        coarse.Indices.Swap(builder.Indices);
        builder.Indices.SetUpEmpty();

        ReadOnlySpan<ushort> corners = coarse.Indices.Edit();
        for (int i = 0; i < corners.Length; i += 3)
        {
            (int a, int b, int c) = (corners[i], corners[i + 1], corners[i + 2]);
            (int ab, int bc, int ca) = (Mid(a, b), Mid(b, c), Mid(c, a));
            builder.AddTriangle(a, ab, ca);
            builder.AddTriangle(ab, b, bc);
            builder.AddTriangle(ca, bc, c);
            builder.AddTriangle(ab, bc, ca);
        }

        int Mid(int from, int to) => builder.AddVertex(
            (builder.Poses[from] + builder.Poses[to]).XY() / 2, Color.Lerp(builder.Colors[from], builder.Colors[to], 0.5f),
            (builder.UVs[from] + builder.UVs[to]) / 2);
    }
}
