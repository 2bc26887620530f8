namespace Lanternloft.Foundation;

/// <summary>
/// Stands in for the <see cref="InjectNode"/> that a root lacks: it injects every injectable component of the tree, children
/// first, so that a view can use its parts while it is constructed. An object below with a node of its own is left to that node.
/// </summary>
sealed class WholeTreeNode : Component, IInjectionNode
{
    public bool Injected { get; private set; }

    /// <summary>A tree with nothing to inject needs no node.</summary>
    public static WholeTreeNode? For(SceneObject root) => root.Get<WholeTreeNode>()
        ?? (root.GetDown<IInjectable>() is null ? null : root.Add<WholeTreeNode>());

    public void Inject(DependencyProvider dp)
    {
        if (Injected) return;
        Injected = true;

        // Collected first, since what is injected may spawn children that are injected already.
        using var _ = ListPool<IInjectable>.Rent(out List<IInjectable> targets);
        Collect(SceneObject, targets);
        foreach (IInjectable target in targets) target.Inject(dp);
    }

    static void Collect(SceneObject owner, List<IInjectable> targets)
    {
        for (int i = 0; i < owner.Node.ChildCount; i++)
        {
            SceneObject child = owner.Node[i].SceneObject;
            if (child.Get<IInjectionNode>() is { } node) targets.Add(node);
            else Collect(child, targets);
        }

        using var _ = ListPool<IInjectable>.Rent(out List<IInjectable> own);
        owner.GetAll(own);
        own.RemoveAll(static component => component is IInjectionNode or ComponentInstaller);
        targets.AddRange(own);
    }
}
