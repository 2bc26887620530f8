namespace Lanternloft.Foundation;

/// <summary>A scope below the application's, such as one visit of the home. It ends with its object at the latest.</summary>
public sealed class SceneContext : InjectionScope
{
    public static SceneContext Build(SceneObject root, DiContainer? parent, InstallScheme scheme)
    {
        SceneContext scope = root.Add<SceneContext>();
        scope.Open(scheme, scheme.Start(parent));
        scope.EndWithObject();
        SceneContextRegistry.Add(scope);
        return scope;
    }

    public override void Dispose()
    {
        base.Dispose();
        SceneContextRegistry.Remove(this);
    }
}
