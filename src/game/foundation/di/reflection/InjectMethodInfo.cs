using System.Reflection;

namespace Lanternloft.Foundation;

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
