using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>The colours of a sky, or of the ground, from bottom to top.</summary>
public sealed class SkyGradation : DataAsset
{
    [TemplateField] Stop[] _stops = [];

    Mesh? _mesh;

    /// <summary>At least two, in ascending height.</summary>
    public IReadOnlyList<Stop> Stops => _stops;

    /// <summary>It covers the rectangle from (0, 0) to (1, 1).</summary>
    public Mesh Mesh => _mesh.IsAlive() ? _mesh : GenerateMesh();

    public Color At(float height)
    {
        height = Math.Clamp(height, 0, 1);
        int upper = 1;
        while (upper < _stops.Length - 1 && _stops[upper].Height < height) upper++;

        var (below, above) = (_stops[upper - 1], _stops[upper]);
        float share = above.Height > below.Height ? (height - below.Height) / (above.Height - below.Height) : 1;
        return Color.Lerp(below.Color.F32(), above.Color.F32(), Math.Clamp(share, 0, 1));
    }

    public Mesh GenerateMesh()
    {
        using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
        Populate(builder, RectF.Unit, solidUV: null);
        if (!_mesh.IsAlive()) _mesh = new();
        builder.Fill(_mesh);
        return _mesh;
    }

    public void Populate(MeshBuilder builder, RectF rect, Vector2? solidUV)
    {
        for (int i = 0; i < _stops.Length; i++)
        {
            var (height, color) = (_stops[i].Height, _stops[i].Color.F32());
            int left = builder.AddVertex(new(rect.X, rect.Y + rect.Height * height), color, solidUV ?? new(0, height));
            int right = builder.AddVertex(new(rect.XMax, rect.Y + rect.Height * height), color, solidUV ?? new(1, height));
            if (i > 0) builder.JoinQuad(left - 2, right - 2, left, right);
        }
    }

    public readonly record struct Stop(float Height, Color24 Color)
    {
        /// <summary>From 0 at the bottom to 1 at the top.</summary>
        [TemplateField] public float Height { get; init; } = Height;

        [TemplateField] public Color24 Color { get; init; } = Color;
    }
}

/// <summary>Shows a gradation on the mesh renderer beside it.</summary>
public sealed class SkyGradationPresenter : Component, IInertView
{
    [TemplateField] public SkyGradation? Gradation { get; private set; }

    protected override void OnAwake() => SceneObject.GetOrAddComponent<MeshRenderer>().Mesh = Gradation?.Mesh;
}

/// <summary>Shows a gradation as a sprite. The base sprite should be plain white.</summary>
public sealed class SkyGradationFeed : WorldSpriteFeed, IInertView
{
    [TemplateField] Vector2 _size = Vector2.One;

    [TemplateField] public SkyGradation? Gradation { get; private set; }

    protected override Sprite BuildSprite(Sprite baseSprite)
    {
        if (Gradation is null) return baseSprite;

        using var _ = MeshBuilderPool.Rent(out MeshBuilder builder);
        Gradation.Populate(builder, RectF.Around(Vector2.Zero, _size), baseSprite.SolidUV());
        return ToSprite(builder, baseSprite, _size);
    }
}
