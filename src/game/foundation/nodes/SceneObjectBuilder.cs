namespace Lanternloft.Foundation;

/// <summary>An object that code is putting together.</summary>
public readonly record struct SceneObjectBuilder(SceneObject SceneObject)
{
    public SceneObjectBuilder(Node node) : this(node.SceneObject) { }

    public Node Node => SceneObject.Node;

    /// <exception cref="InvalidCastException">The object has a plain node.</exception>
    public RectNode RectNode => (RectNode)Node;

    /// <summary>A builder for a new child with those components.</summary>
    public SceneObjectBuilder New(string name, params ReadOnlySpan<Type> components) => new(Node.NewChild(name, components));

    /// <summary>Adds the component where the object has none.</summary>
    public Component Component(Type type) => SceneObject.Get(type) ?? SceneObject.Add(type);

    /// <inheritdoc cref="Component(Type)"/>
    public T Component<T>() where T : Component => (T)Component(typeof(T));
}
