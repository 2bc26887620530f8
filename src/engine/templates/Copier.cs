using System.Collections;

namespace Lanternloft.Engine;

/// <summary>Makes one copy: of a tree of objects, or of the fields of a data asset.</summary>
sealed class Copier
{
    readonly Dictionary<EngineObject, EngineObject> _copies = [];

    /// <summary>The copy sleeps outside every scene, and has run no callback.</summary>
    public static SceneObject CopyTree(SceneObject root)
    {
        var copier = new Copier();
        SceneObject copy = copier.CopyStructure(root, parent: null);
        copier.CopyFieldsDown(root);
        return copy;
    }

    public object CopyRecord(object original)
    {
        object copy = FieldShape.Of(original.GetType()).NewRecord();
        CopyFields(original, copy);
        return copy;
    }

    SceneObject CopyStructure(SceneObject original, Node? parent)
    {
        SceneObject copy = SceneObject.Asleep(original.Name, parent, original.Node is RectNode, original.ActiveSelf);
        copy.Layer = original.Layer;
        copy.HiddenFromLists = original.HiddenFromLists;
        copy.Node.CopyPose(original.Node);

        _copies[original] = copy;
        _copies[original.Node] = copy.Node;
        foreach (Component component in original.Components[1..]) _copies[component] = copy.AddAsleep(component.GetType());
        foreach (Node child in original.Node.Children) CopyStructure(child.SceneObject, copy.Node);
        return copy;
    }

    void CopyFieldsDown(SceneObject original)
    {
        foreach (Component component in original.Components[1..]) CopyFields(component, _copies[component]);
        foreach (Node child in original.Node.Children) CopyFieldsDown(child.SceneObject);
    }

    void CopyFields(object original, object copy)
    {
        foreach (FieldMember member in FieldShape.Of(original.GetType()).Members)
            member.Set(copy, CopyValue(member.Shape, member.Get(original)));
    }

    object? CopyValue(FieldShape shape, object? value) => (shape.Kind, value) switch
    {
        (FieldKind.Part, EngineObject target) => _copies.GetValueOrDefault(target, target),
        (FieldKind.Record, not null) => CopyRecord(value),
        (FieldKind.List, Array array) when shape.Item.Kind is FieldKind.Plain => array.Clone(),
        (FieldKind.List, IList list) => CopyList(shape, list),
        _ => value,
    };

    IList CopyList(FieldShape shape, IList list) => shape.NewList(list.Count, index => CopyValue(shape.Item, list[index]));
}
