using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Lanternloft.Foundation;

/// <summary>Makes the container's objects: through the generated table, and by reflection where that lacks the class.</summary>
public static class Constructor
{
    static readonly ConcurrentDictionary<Type, InjectMethodInfo> _chosen = [];

    /// <summary>Set by the generated <c>ConstructorHook</c> when its assembly is loaded.</summary>
    public static IConstructorHook? Hook { get; set; }

    internal static object Create(Type type, DiContainer di, ArgumentArray arguments) =>
        Hook is not null && Hook.TryCreateInstance(type, di, arguments, out object? instance)
            ? instance
            : _chosen.GetOrAdd(type, Choose).Call(null, new DependencyProvider(di, arguments))!;

    static InjectMethodInfo Choose(Type type) =>
        new(Candidates(type) switch
        {
            [] => throw new StrippedConstructorException(type),
            [var only] => only,
            var several => several.FirstOrDefault(candidate => candidate.IsDefined(typeof(InjectConstructorAttribute)))
                ?? throw new InvalidOperationException("There are multiple constructors but none are marked with [Inject]"),
        });

    /// <summary>All constructors but a record's copy constructor.</summary>
    static ConstructorInfo[] Candidates(Type type) => Array.FindAll(
        type.GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic),
        constructor => !constructor.IsDefined(typeof(CompilerGeneratedAttribute)));
}

/// <summary>Constructs the classes it knows without reflection. The source generator writes one for each assembly.</summary>
public interface IConstructorHook
{
    bool TryCreateInstance(Type concreteType, DiContainer di, ArgumentArray args, [NotNullWhen(true)] out object? instance);
}

/// <summary>The container was asked to build a type that has no constructor, such as an interface.</summary>
public sealed class StrippedConstructorException(Type type)
    : Exception($"{type.FullName}: constructor stripped by managed code stripping — no constructor found")
{
    public Type Type { get; } = type;
}
