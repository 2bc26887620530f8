using System.Reflection;

namespace Lanternloft.Foundation;

/// <summary>A constructor or method whose parameters are resolved by reflection.</summary>
sealed class InjectMethodInfo(MethodBase method)
{
    readonly InjectSpec[] _parameters =
    [
        .. from parameter in method.GetParameters()
           select InjectSpec.Of(parameter.ParameterType, parameter.GetCustomAttribute<InjectAttributeBase>()),
    ];

    public object? Call(object? target, DependencyProvider dp)
    {
        var values = new object?[_parameters.Length];
        foreach (var (index, spec) in _parameters.Index())
            values[index] = spec.ResolveFrom(dp) ?? (spec.Optional ? null : throw new ParamResolveException(spec, index));

        return method is ConstructorInfo constructor
            ? constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, values, null)
            : method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, values, null);
    }
}
