namespace Lanternloft.UI;

/// <summary>Lays out a subtree: widths before heights, sizes from the children up, places from the parents down.</summary>
public static class UILayoutPass
{
    /// <summary>Asks for the layout that the component's object belongs to, before this frame is drawn.</summary>
    public static void SetDirty(Component component) => UIRebuildQueue.QueueLayoutNode(component.Node);

    /// <summary>
    /// What must be laid out for a change at a node: the top of the unbroken chain of groups above it, else the node itself
    /// if it controls anything.
    /// </summary>
    public static Node? ResolveLayoutRoot(Node node)
    {
        Node root = node;
        while (root.Parent is { } parent && Has<IUILayoutGroup>(parent)) root = parent;
        return Has<IUILayoutController>(root) ? root : null;
    }

    /// <summary>For code that needs the right sizes now, and cannot wait for the end of the frame.</summary>
    public static void ResolveRootAndRebuildImmediate(Node node)
    {
        if (ResolveLayoutRoot(node) is { } root) RebuildRootImmediate(root);
    }

    public static void RebuildRootImmediate(Node root)
    {
        using var elementScope = ListPool<ILayoutPriority>.Rent(out List<ILayoutPriority> elements);
        using var controllerScope = ListPool<IUILayoutController>.Rent(out List<IUILayoutController> controllers);
        CollectElements(root, elements);
        CollectControllers(root, controllers);

        foreach (ILayoutPriority element in elements) (element as ILayoutElementH)?.CalculateLayoutInputHorizontal();
        foreach (IUILayoutController controller in controllers) controller.SetLayoutHorizontal();
        foreach (ILayoutPriority element in elements) (element as ILayoutElementV)?.CalculateLayoutInputVertical();
        foreach (IUILayoutController controller in controllers) controller.SetLayoutVertical();
    }

    static void CollectElements(Node node, List<ILayoutPriority> elements)
    {
        if (Has<IUILayoutGroup>(node))
        {
            foreach (Node child in node)
                if (child.SceneObject.ActiveSelf) CollectElements(child, elements);
        }
        node.AppendEnabledComponents(elements);
    }

    static void CollectControllers(Node node, List<IUILayoutController> controllers)
    {
        using var _ = CompBuf.GetEnabledComponents(node, out List<IUILayoutController> own);
        if (own.Count == 0) return;

        foreach (IUILayoutController controller in own)
            if (controller is IUILayoutSelfController) controllers.Add(controller);
        foreach (IUILayoutController controller in own)
            if (controller is not IUILayoutSelfController) controllers.Add(controller);
        foreach (Node child in node)
            if (child.SceneObject.ActiveSelf) CollectControllers(child, controllers);
    }

    static bool Has<T>(Node node) where T : class => node.GetEnabled<T>() is not null;
}
