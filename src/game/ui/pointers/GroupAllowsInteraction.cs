namespace Lanternloft.UI;

/// <summary>Remembers whether the groups above a control allow its use. Set it dirty when a group or a parent changes.</summary>
public struct GroupAllowsInteraction
{
    bool? _interactable;

    /// <summary>Whether all groups at or above the node are interactable, up to the first that ignores its parents.</summary>
    public static bool IsInteractionAllowed(Node? node) => node?.SceneObject.GetUp<CanvasGroup>(Search.Enabled) is not { } group
        || (group.Interactable && (group.IgnoreParentGroups || IsInteractionAllowed(group.Node.Parent)));

    public bool IsInteractable(Component control) => _interactable ??= IsInteractionAllowed(control.Node);

    public void SetDirty() => _interactable = null;
}
