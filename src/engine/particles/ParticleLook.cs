using System.Runtime.InteropServices;

namespace Lanternloft.Engine;

/// <summary>How the particles of a system are shown over their life. Nothing here changes the particles themselves.</summary>
public sealed class ParticleLook
{
    const int MostQuads = (ushort.MaxValue + 1) / 4;

    static readonly List<Vector3> _positions = [];
    static readonly List<Vector2> _uvs = [];
    static readonly List<Color32> _colors = [];
    static readonly List<ushort> _indices = [];

    /// <summary>Without one, particles are plain squares.</summary>
    [TemplateField] public Sprite? Sprite { get; set; }

    [TemplateField] public KeyedCurve? SizeOverLife { get; set; }

    [TemplateField] public ColorGradient? ColorOverLife { get; set; }

    /// <summary>Turns the top of the picture to where the particle flies, as for rain and sparks.</summary>
    [TemplateField] public bool FacesMotion { get; set; }

    /// <summary>How far particles swing to each side, as leaves and snow do.</summary>
    [TemplateField] public float Sway { get; set; }

    [TemplateField] public float SwaysPerSecond { get; set; } = 0.4f;

    /// <summary>Turns about the picture's upright axis, as confetti and coins do.</summary>
    [TemplateField] public float TumblesPerSecond { get; set; }

    public Texture Texture => Sprite.IsAlive() ? Sprite.Texture : Texture.White;

    /// <param name="spaceToMesh">For the particles' positions.</param>
    /// <param name="ownToMesh">For their sizes and swaying.</param>
    internal void Fill(Mesh mesh, ReadOnlySpan<Particle> particles, in Matrix4x4 spaceToMesh, in Matrix4x4 ownToMesh, Color tint)
    {
        var (shape, uv) = Sprite.IsAlive() ? (Sprite.Bounds.Front.Size, Sprite.OuterUv) : (Vector2.One, RectF.Unit);
        Vector2 halfShape = shape / MathF.Max(shape.X, shape.Y) / 2;
        _positions.Clear();
        _uvs.Clear();
        _colors.Clear();
        _indices.Clear();

        foreach (ref readonly Particle particle in particles[..Math.Min(particles.Length, MostQuads)])
        {
            Vector2 center = Vector2.Transform(particle.Position, spaceToMesh)
                + Vector2.TransformNormal(new Vector2(Sway * Wave(particle, SwaysPerSecond), 0), ownToMesh);
            var (right, up) = Axes(particle, halfShape);
            Color color = particle.Color * tint * (ColorOverLife?.Evaluate(particle.Age) ?? Color.White);
            AddQuad(center, Vector2.TransformNormal(right, ownToMesh), Vector2.TransformNormal(up, ownToMesh), uv, color);
        }
        mesh.Set(Of(_positions), Of(_uvs), Of(_colors), Of(_indices));
    }

    (Vector2 Right, Vector2 Up) Axes(in Particle particle, Vector2 halfShape)
    {
        Vector2 half = halfShape * particle.Size * (SizeOverLife?.Evaluate(particle.Age) ?? 1);
        if (TumblesPerSecond != 0) half.X *= Wave(particle, TumblesPerSecond);

        float heading = FacesMotion ? MathF.Atan2(-particle.Velocity.X, particle.Velocity.Y) : 0;
        var (sin, cos) = MathF.SinCos(heading + float.DegreesToRadians(particle.Rotation));
        return (new Vector2(cos, sin) * half.X, new Vector2(-sin, cos) * half.Y);
    }

    static float Wave(in Particle particle, float perSecond) =>
        MathF.Sin(particle.Phase + MathF.Tau * perSecond * (particle.Lifetime - particle.TimeLeft));

    static void AddQuad(Vector2 center, Vector2 right, Vector2 up, RectF uv, Color32 color)
    {
        foreach (ushort corner in Mesh.Quads[..6]) _indices.Add((ushort)(_positions.Count + corner));
        foreach (Vector2 corner in (ReadOnlySpan<Vector2>)[new(0, 0), new(1, 0), new(0, 1), new(1, 1)])
        {
            _positions.Add(new Vector3(center + right * (2 * corner.X - 1) + up * (2 * corner.Y - 1), 0));
            _uvs.Add(uv.Min + uv.Size * corner);
            _colors.Add(color);
        }
    }

    static ReadOnlySpan<T> Of<T>(List<T> list) => CollectionsMarshal.AsSpan(list);
}
