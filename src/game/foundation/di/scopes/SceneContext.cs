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

/// <summary>The live scene scopes, for code that nothing injects, such as the console.</summary>
public static class SceneContextRegistry
{
    static readonly List<SceneContext> _scopes = [];

    /// <summary>In the order they were built.</summary>
    public static IReadOnlyList<SceneContext> List => _scopes;

    public static SceneContext Last => _scopes[^1];

    public static SceneContext? LastOrNull => Any() ? Last : null;

    public static bool Any() => _scopes.NotEmpty();

    /// <summary>The answer of the newest scope that has one, itself or through its parents.</summary>
    public static object? TryResolve(ulong key)
    {
        for (int i = _scopes.Count - 1; i >= 0; i--)
        {
            if (_scopes[i].Container!.TryResolve(key, out object? value)) return value;
        }
        return null;
    }

    /// <inheritdoc cref="TryResolve(ulong)"/>
    public static T? TryResolve<T>() where T : class => (T?)TryResolve(BindKey.Hash<T>());

    public static T Resolve<T>() where T : class =>
        TryResolve<T>() ?? throw new InvalidOperationException($"[SceneContextRegistry] nothing bound for {typeof(T).Name}");

    internal static void Add(SceneContext scope) => _scopes.Add(scope);

    internal static void Remove(SceneContext scope) => _scopes.Remove(scope);
}
