namespace Lanternloft.Foundation;

/// <summary>An invisible box that cameras see, so that an animator which stops when unseen runs while it is on screen.</summary>
public sealed class AnimatorCullArea : Component, IInertView
{
    [TemplateField] Vector2Int _size = new(10, 5);

    public void Apply()
    {
        var renderer = SceneObject.GetOrAddComponent<MeshRenderer>();
        renderer.Mesh = PrimitiveMesh.DegenerateTriangle;
        renderer.LocalBounds = Box3.Around(Vector3.Zero, _size.F().WithZ1());
    }

    protected override void OnEnable() => Apply();
}
