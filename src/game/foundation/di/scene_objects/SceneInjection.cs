namespace Lanternloft.Foundation;

/// <summary>The container's operations on scene objects. What they make is injected before it wakes.</summary>
public static class SceneInjection
{
    /// <summary>
    /// Injects through the object's first <see cref="IInjectionNode"/>; without one, its whole tree. Only once.
    /// </summary>
    public static void InjectSceneObject(this DiContainer di, SceneObject target, ArgumentArray arguments = default) =>
        (target.Get<IInjectionNode>() ?? WholeTreeNode.For(target))?.Inject(di, arguments);

    public static SceneObject InstantiateTemplate(
        this DiContainer di, Template template, Node? parent, ArgumentArray arguments = default) =>
        di.Spawn(template, parent, arguments, active: true);

    public static SceneObject InstantiateTemplateInactive(
        this DiContainer di, Template template, Node? parent, ArgumentArray arguments = default) =>
        di.Spawn(template, parent, arguments, active: false);

    /// <summary>An injected, inactive copy that the trace does not count. If the injection fails, no copy remains.</summary>
    public static SceneObject Raise(this DiContainer di, Template template, Node? parent, ArgumentArray arguments = default)
    {
        SceneObject copy = Obj.Internal_InstantiateDeactivated(template.Root, parent);
        try
        {
            di.InjectSceneObject(copy, arguments);
            return copy;
        }
        catch
        {
            copy.DestroyNow();
            throw;
        }
    }

    public static T InstantiateComponent<T>(this DiContainer di, SceneObject owner, ArgumentArray arguments = default)
        where T : Component =>
        (T)di.InstantiateComponent(typeof(T), owner, arguments);

    public static Component InstantiateComponent(
        this DiContainer di, Type type, SceneObject owner, ArgumentArray arguments = default) =>
        owner.Add(type, component => di.Inject(component, arguments));

    static SceneObject Spawn(this DiContainer di, Template template, Node? parent, ArgumentArray arguments, bool active)
    {
        long stamp = Trace.Stamp();
        SceneObject copy = di.Raise(template, parent, arguments);
        copy.SetActive(active);
        Trace.Spawned(template, stamp);
        return copy;
    }
}
