namespace Lanternloft.UI;

/// <summary>Fills any shape with its texture as a pattern that can be turned and scrolled. The texture must repeat.</summary>
public sealed class TiledUVMeshEffect : UIMeshEffect
{
    [TemplateField] Vector2 _tileSize = new(64);
    [TemplateField] float _angle;

    /// <summary>In tiles.</summary>
    [TemplateField] Vector2 _offset;

    [TemplateField] float _scroll;

    /// <summary>In tiles, along the pattern's own x.</summary>
    public float Scroll
    {
        get => _scroll;
        set => SetShape(ref _scroll, value);
    }

    public override void ModifyMesh(MeshBuilder builder)
    {
        Vector2 along = Heading.Of(float.DegreesToRadians(_angle)), start = _offset + new Vector2(_scroll, 0);
        for (int i = 0; i < builder.Poses.Count; i++)
        {
            Vector2 place = builder.Poses[i].XY();
            builder.UVs[i] = start + new Vector2(Vector2.Dot(along, place), Vector2.Cross(along, place)) / _tileSize;
        }
    }
}
