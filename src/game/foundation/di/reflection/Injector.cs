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
