namespace Lanternloft.Engine;

public sealed class MeshRenderer : WorldRenderer
{
    /// <summary>Drawn in place, later changes included.</summary>
    [TemplateField] public Mesh? Mesh { get; set; }

    /// <summary>Counts instead of the mesh's own bounds.</summary>
    [TemplateField] public Box3? LocalBounds { get; set; }

    internal override Mesh? Shape => Mesh.IsAlive() ? Mesh : null;

    private protected override Box3 ShapeBounds => LocalBounds ?? base.ShapeBounds;
}
