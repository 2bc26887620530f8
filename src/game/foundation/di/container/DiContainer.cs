using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>
/// The services of one scope, made from an <see cref="InstallScheme"/>. What it lacks it asks of its parent. Main thread only.
/// </summary>
public sealed class DiContainer
{
    Dictionary<ulong, Binding> _bindings = [];

    internal DiContainer(DiContainer? parent) => Parent = parent;

    public DiContainer? Parent { get; }

    public T Resolve<T>(BindId id = 0) => (T)Resolve(BindKey.Hash<T>(id))!;

    public object? Resolve(ulong key) => TryResolve(key, out object? value)
        ? value
        : throw new InvalidOperationException($"Failed to Resolve: {BindKey.ToString(key)}");

    public object? Resolve(InjectSpec spec) => TryResolve(spec.Key, out object? value) || spec.Optional
        ? value
        : throw new InvalidOperationException($"Failed to Resolve: {spec.Type.FullName}:{spec.Id}, bindings={this}");

    public bool TryResolve<T>([MaybeNullWhen(false)] out T value) => TryResolve<T>(default(BindId), out value);

    public bool TryResolve<T>(BindId id, [MaybeNullWhen(false)] out T value)
    {
        bool isBound = TryResolve(BindKey.Hash<T>(id), out object? bound);
        value = isBound ? (T)bound! : default;
        return isBound;
    }

    /// <summary>A binding of null counts as found.</summary>
    public bool TryResolve(ulong key, out object? value)
    {
        value = key == BindKey.SelfKey ? this : null;
        if (value is not null) return true;
        if (!_bindings.TryGetValue(key, out Binding? binding)) return Parent?.TryResolve(key, out value) ?? false;

        value = binding.ValueIn(this);
        return true;
    }

    /// <summary>Builds and injects a new object, which the container neither keeps nor disposes.</summary>
    public T Instantiate<T>(ArgumentArray arguments = default) where T : class => (T)Instantiate(typeof(T), arguments);

    /// <inheritdoc cref="Instantiate{T}"/>
    public object Instantiate(Type concreteType, ArgumentArray arguments = default)
    {
        object instance = Constructor.Create(concreteType, this, arguments);
        Inject(instance, arguments);
        return instance;
    }

    /// <summary>Does nothing to an object that is not <see cref="IInjectable"/>.</summary>
    public void Inject(object target, ArgumentArray arguments = default) => (target as IInjectable)?.Inject(this, arguments);

    /// <summary>This container's own bindings: "I:" marks those that exist, "T:" those still to be built.</summary>
    public override string ToString() =>
        $"[{string.Join(", ", _bindings.Values.Select(binding => $"{binding}").Order(StringComparer.Ordinal))}]";

    internal void Take(IDictionary<ulong, Binding> bindings) => _bindings = new(bindings);
}
