using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>What one injection draws on. A request without an id looks among the arguments first.</summary>
public readonly record struct DependencyProvider(DiContainer Di, ArgumentArray Args = default)
{
    public T Resolve<T>(BindId id = 0) => id == 0 && Args.TryGet<T>(out var argument) ? argument : Di.Resolve<T>(id);

    public bool TryResolve<T>([MaybeNullWhen(false)] out T value) => TryResolve(0, out value);

    public bool TryResolve<T>(BindId id, [MaybeNullWhen(false)] out T value) =>
        (id == 0 && Args.TryGet(out value)) || Di.TryResolve(id, out value);
}
