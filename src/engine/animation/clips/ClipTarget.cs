namespace Lanternloft.Engine;

/// <summary>One number, flag or asset that clips write: a template field, or with no class the object's active flag.</summary>
/// <param name="Path">Leads from the animated object to a child, as "Face/Label"; empty for the object itself.</param>
/// <param name="Field">May lead into a struct, as "color.a".</param>
readonly record struct ClipTarget(string Path, Type? Class, string Field)
{
    public static ClipTarget ActiveFlag(string path) => new(path, null, "");

    public EngineObject? FindFrom(SceneObject root)
    {
        SceneObject? owner = Path == "" ? root : root.Node.FindChild(Path)?.SceneObject;
        return Class is null ? owner : owner?.Get(Class);
    }
}
