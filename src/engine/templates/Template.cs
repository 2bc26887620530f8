namespace Lanternloft.Engine;

/// <summary>A tree of objects that never wakes, and from which working copies are made.</summary>
public sealed class Template : Asset, IStoredAsset<Template>
{
    Template(SceneObject root) => Root = root;

    /// <summary>It belongs to no scene. Read it or clone parts of it; a change would show in every later copy.</summary>
    public SceneObject Root { get; }

    /// <summary>A template of an object's present state, named like the object.</summary>
    public static Template From(SceneObject original) => new(Copier.CopyTree(original)) { Name = original.Name };

    /// <inheritdoc cref="SceneObject.Clone"/>
    public SceneObject Instantiate(Node? parent, bool active = true, bool keepWorld = false)
    {
        RequireAlive();
        return Root.Clone(parent, active, keepWorld);
    }

    public void Write(AssetWriter writer) => new DraftWriter(writer).WriteTree(ObjectDraft.Of(Root));

    public static Template Read(AssetReader reader) => new(DraftReader.Read(reader, drafts => drafts.ReadTree()));

    protected override void OnDestroy() => Root.DestroyNow();
}
