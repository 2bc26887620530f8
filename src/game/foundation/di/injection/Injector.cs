using System.Collections.Concurrent;
using System.Reflection;

namespace Lanternloft.Foundation;

/// <summary>Injects by reflection, for a class that has no generated routine.</summary>
sealed class Injector(Type type)
{
    const BindingFlags OfInstance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly ConcurrentDictionary<Type, Injector> _byType = [];

    readonly (FieldInfo Field, InjectSpec Spec)[] _fields =
    [
        .. from member in type.GetFields(OfInstance)
           let mark = member.GetCustomAttribute<InjectAttributeBase>()
           where mark is not null
           select (member, InjectSpec.Of(member.FieldType, mark)),
    ];

    readonly InjectMethodInfo? _method = type.GetMethod("DI_Constructor", OfInstance) is { } method ? new(method) : null;

    public static void Inject(object target, DependencyProvider dp) =>
        _byType.GetOrAdd(target.GetType(), type => new Injector(type)).Fill(target, dp);

    void Fill(object target, DependencyProvider dp)
    {
        foreach (var (field, spec) in _fields)
        {
            object? value = spec.ResolveFrom(dp);
            if (value is not null || !spec.Optional) field.SetValue(target, value);
        }
        _method?.Call(target, dp);
    }
}

/// <summary>A constructor or method whose parameters are resolved by reflection.</summary>
sealed class InjectMethodInfo(MethodBase method)
{
    // Type.Missing has the call fill in the default that the parameter declares.
    readonly (InjectSpec Spec, object? Fallback)[] _parameters = Array.ConvertAll(method.GetParameters(), parameter => (
        InjectSpec.Of(parameter.ParameterType, parameter.GetCustomAttribute<InjectAttributeBase>()),
        parameter.HasDefaultValue ? Type.Missing : null));

    public object? Call(object? target, DependencyProvider dp)
    {
        var values = new object?[_parameters.Length];
        foreach (var (index, (spec, fallback)) in _parameters.Index())
            values[index] = spec.ResolveFrom(dp) ?? (spec.Optional ? fallback : throw new ParamResolveException(spec, index));

        return method is ConstructorInfo constructor
            ? constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, values, null)
            : method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, values, null);
    }
}

/// <summary>A parameter that is not optional resolved to null.</summary>
public sealed class ParamResolveException(InjectSpec paramSpec, int paramIndex)
    : Exception($"Failed to Resolve Param: paramSpec={paramSpec}, paramIndex={paramIndex}")
{
    public InjectSpec ParamSpec { get; } = paramSpec;

    public int ParamIndex { get; } = paramIndex;
}
