namespace Lanternloft.Engine;

/// <summary>
/// A piece of a texture with a mesh of its own, in units around the pivot. Its texture coordinates are normalised, so it
/// looks the same after the texture was given another size.
/// </summary>
public sealed class Sprite : Asset, IStoredAsset<Sprite>
{
    public const float DefaultPixelsPerUnit = 100;

    /// <summary>The whole texture, with the pivot in its centre.</summary>
    public Sprite(Texture texture, float pixelsPerUnit = DefaultPixelsPerUnit)
        : this(texture, new RectF(Vector2.Zero, texture.Size), new Vector2(0.5f), pixelsPerUnit) { }

    /// <param name="pixels">The sprite's whole rectangle in the texture, as if nothing had been trimmed off.</param>
    /// <param name="padding">The clear margin of that rectangle that the texture does not hold; the mesh leaves it out.</param>
    public Sprite(
        Texture texture, RectF pixels, Vector2 pivot01, float pixelsPerUnit = DefaultPixelsPerUnit,
        Vector4 border = default, Vector4 padding = default)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(pixelsPerUnit);
        Texture = texture;
        PixelRect = pixels;
        PixelsPerUnit = pixelsPerUnit;
        Border = border;
        Padding = padding;
        Pivot = pivot01 * pixels.Size;
        Bounds = new(new(-Pivot / pixelsPerUnit, 0), new((pixels.Size - Pivot) / pixelsPerUnit, 0));

        RectF held = pixels.Inset(padding);
        OuterUv = new(held.Min / texture.Size, held.Size / texture.Size);
        Mesh = new();
        Mesh.SetQuad(Bounds.Front.Inset(padding / pixelsPerUnit), OuterUv, Color32.White);
    }

    Sprite(AssetReader reader)
    {
        Texture = reader.ReadReference<Texture>() ?? throw new InvalidDataException("Its texture is missing.");
        PixelRect = reader.ReadValue<RectF>();
        Pivot = reader.ReadValue<Vector2>();
        PixelsPerUnit = reader.ReadSingle();
        Border = reader.ReadValue<Vector4>();
        Padding = reader.ReadValue<Vector4>();
        Bounds = reader.ReadValue<Box3>();
        OuterUv = reader.ReadValue<RectF>();
        Mesh = Mesh.Read(reader);
    }

    public Texture Texture { get; }
    public RectF PixelRect { get; }

    /// <summary>In pixels from the bottom left corner of <see cref="PixelRect"/>.</summary>
    public Vector2 Pivot { get; }

    public float PixelsPerUnit { get; }

    /// <summary>The edges that do not stretch, in pixels: left, bottom, right, top.</summary>
    public Vector4 Border { get; }

    /// <summary>The clear margin that was trimmed off, in pixels: left, bottom, right, top.</summary>
    public Vector4 Padding { get; }

    /// <summary>In units around the pivot: the whole rectangle, or the box of a mesh that was set.</summary>
    public Box3 Bounds { get; private set; }

    /// <summary>The box around the mesh's texture coordinates.</summary>
    public RectF OuterUv { get; private set; }

    public ReadOnlySpan<Vector3> Vertices => Mesh.Read<Vector3>(0);
    public ReadOnlySpan<Vector2> Uvs => Mesh.Read<Vector2>(1);
    public ReadOnlySpan<ushort> Triangles => Mesh.ReadIndices<ushort>();

    internal Mesh Mesh { get; }

    /// <param name="colors">Without them the vertices are white.</param>
    public void SetMesh(
        ReadOnlySpan<Vector3> vertices, ReadOnlySpan<Vector2> uvs, ReadOnlySpan<ushort> triangles,
        ReadOnlySpan<Color32> colors = default)
    {
        Mesh.Set(vertices, uvs, colors, triangles);
        Bounds = Mesh.Bounds;

        Vector2 min = uvs.IsEmpty ? Vector2.Zero : uvs[0], max = min;
        foreach (Vector2 uv in uvs)
            (min, max) = (Vector2.Min(min, uv), Vector2.Max(max, uv));
        OuterUv = RectF.Between(min, max);
    }

    /// <summary>The texture is only referred to, and is stored by itself.</summary>
    public void Write(AssetWriter writer)
    {
        writer.WriteReference(Texture);
        writer.WriteValue(PixelRect);
        writer.WriteValue(Pivot);
        writer.Write(PixelsPerUnit);
        writer.WriteValue(Border);
        writer.WriteValue(Padding);
        writer.WriteValue(Bounds);
        writer.WriteValue(OuterUv);
        Mesh.Write(writer);
    }

    public static Sprite Read(AssetReader reader) => new(reader);

    protected override void OnDestroy() => Mesh.DestroyNow();
}
