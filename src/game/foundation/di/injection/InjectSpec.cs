namespace Lanternloft.Foundation;

/// <summary>What one field or parameter asks for.</summary>
public readonly record struct InjectSpec(Type Type, BindId Id = 0, bool Optional = false)
{
    public ulong Key { get; } = BindKey.Hash(Type, Id);

    public override string ToString() => $"({Type.Name}, {Id}, {Optional})";

    internal static InjectSpec Of(Type type, InjectAttributeBase? mark) => new(type, mark?.Id ?? 0, mark?.Optional ?? false);

    /// <summary>Unlike a generated routine, this takes a matching argument whatever the id.</summary>
    internal object? ResolveFrom(DependencyProvider dp) =>
        dp.Args.TryGet(Type, out object? argument) ? argument : dp.Di.Resolve(this);
}
