using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>Constructs the classes it knows without reflection. The source generator writes one for each assembly.</summary>
public interface IConstructorHook
{
    bool TryCreateInstance(Type concreteType, DiContainer di, ArgumentArray args, [NotNullWhen(true)] out object? instance);
}
