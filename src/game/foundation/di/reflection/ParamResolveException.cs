namespace Lanternloft.Foundation;

/// <summary>A parameter that is not optional resolved to null.</summary>
public sealed class ParamResolveException(InjectSpec paramSpec, int paramIndex)
    : Exception($"Failed to Resolve Param: paramSpec={paramSpec}, paramIndex={paramIndex}")
{
    public InjectSpec ParamSpec { get; } = paramSpec;

    public int ParamIndex { get; } = paramIndex;
}
