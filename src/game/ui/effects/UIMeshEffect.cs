namespace Lanternloft.UI;

/// <summary>
/// Edits the mesh of the graphic beside it, each time that is built. Several work in the order of the components.
/// </summary>
public interface IUIMeshModifier
{
    void ModifyMesh(MeshBuilder builder);
}

public abstract class UIMeshEffect : GraphicCompanion, IUIMeshModifier
{
    public abstract void ModifyMesh(MeshBuilder builder);

    /// <summary>For setters: stores a value that the effect depends on, and asks for a new mesh if it differs.</summary>
    protected void SetShape<T>(ref T stored, T value)
    {
        if (EqualityComparer<T>.Default.Equals(stored, value)) return;
        stored = value;
        GraphicIfAny?.SetVerticesDirty();
    }

    protected override void OnEnable() => graphic.SetVerticesDirty();

    protected override void OnDisable() => GraphicIfAny?.SetVerticesDirty();

    protected override void OnAnimated() => graphic.SetVerticesDirty();
}

public static class MeshModifierUtils
{
    public static void GetComponentsAndModifyMesh(UIGraphic graphic, MeshBuilder builder)
    {
        using var _ = CompBuf.GetEnabledComponents(graphic, out List<IUIMeshModifier> modifiers);
        foreach (IUIMeshModifier modifier in modifiers) modifier.ModifyMesh(builder);
    }
}
