namespace Lanternloft.Foundation;

/// <summary>
/// An object's own small scope, built when the object is injected and ended with it. It binds the arguments of that injection
/// and what its installers add. It must stand before the object's <see cref="InjectNode"/>, if there is one.
/// </summary>
public sealed class SceneObjectContext : InjectionScope, IInjectionNode
{
    [TemplateField] public ComponentInstaller[] Installers { get; set; } = [];

    public bool Injected => Container is not null;

    public void Inject(DependencyProvider dp)
    {
        if (Injected) return;

        var scheme = new InstallScheme();
        BindArguments(scheme, dp.Args);
        DiContainer container = scheme.Start(dp.Di);
        scheme.Update(container);
        foreach (ComponentInstaller installer in Installers) container.Inject(installer);
        foreach (ComponentInstaller installer in Installers) installer.InstallBindings(scheme);
        Installers = [];

        Open(scheme, container);
        EndWithObject();
        (SceneObject.Get<InjectNode>() ?? (IInjectable?)WholeTreeNode.For(SceneObject))?.Inject(container, dp.Args);
    }

    /// <summary>Of two arguments of one class the first counts, as everywhere.</summary>
    static void BindArguments(InstallScheme scheme, ArgumentArray arguments)
    {
        var given = Enumerable.Range(0, arguments.Length).Select(index => arguments[index]).OfType<object>();
        foreach (object argument in given.DistinctBy(argument => argument.GetType()))
            scheme.Bind(argument.GetType(), argument);
    }
}

/// <summary>Adds bindings to the <see cref="SceneObjectContext"/> that lists it. It is injected before it is asked.</summary>
public abstract class ComponentInstaller : Component
{
    public abstract void InstallBindings(InstallScheme scheme);
}
