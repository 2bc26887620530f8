namespace Lanternloft.UI;

/// <summary>
/// Shows a mesh that was made elsewhere, such as the outline of another graphic. The mesh goes to the renderer as it is: neither
/// the graphic's colour nor mesh effects apply, and <see cref="SetRendererColor"/> tints it.
/// </summary>
public sealed class UIMeshRuntimeGraphic : UIGraphic, ICustomMaterialProvider
{
    Mesh? _mesh;
    Material? _customMaterial;
    Texture? _texture;

    public override Texture mainTexture => _texture.IsAlive() ? _texture : base.mainTexture;

    Mesh OutlineMesh => field ??= MeshPool.Scope(SceneObject);

    /// <summary>The mesh stays the caller's, who calls this again after changing it.</summary>
    public void SetMesh(Mesh mesh)
    {
        _mesh = mesh;
        SetVerticesDirty();
    }

    public void SetTexture(Texture? texture)
    {
        _texture = texture;
        SetMaterialDirty();
    }

    public void SetMaterial(Material custom, Texture? texture)
    {
        (_customMaterial, material) = (custom, GraphicMaterialKind.Custom);
        SetTexture(texture);
    }

    /// <summary>Takes the source's present shape, grown by the radius. Put it behind the source, with the same pivot.</summary>
    /// <param name="cutByTexture">Whether it follows the source's picture, or else its triangles.</param>
    public void SetOutlineOf(UIGraphic source, float radius, bool cutByTexture)
    {
        source.RebuildEvenIfCulled();
        OutlineMesh.CombineOutline8(source.Renderer.Mesh, radius);
        material = GraphicMaterialKind.Solid;
        SetTexture(cutByTexture ? source.mainTexture : null);
        SetMesh(OutlineMesh);
    }

    /// <summary>Shows one part of a mesh that already holds an outline.</summary>
    public void SetOutlineBaked(Mesh baked, int subMesh, in Matrix4x4 placement, Material outlineMaterial)
    {
        OutlineMesh.CopySubMeshForCanvas(baked, subMesh, placement);
        SetMaterial(outlineMaterial, texture: null);
        SetMesh(OutlineMesh);
    }

    public void SetRendererColor(Color tint) => Renderer.Color = tint;

    public Material? ProvideMaterial() => _customMaterial;

    protected override void UpdateGeometry()
    {
        if (_mesh.IsAlive()) Renderer.SetMesh(_mesh);
    }
}
