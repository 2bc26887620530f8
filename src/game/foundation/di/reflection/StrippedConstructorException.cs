namespace Lanternloft.Foundation;

/// <summary>The container was asked to build a type that has no constructor, such as an interface.</summary>
public sealed class StrippedConstructorException(Type type)
    : Exception($"{type.FullName}: constructor stripped by managed code stripping — no constructor found")
{
    public Type Type { get; } = type;
}
