using System.Collections.Concurrent;

namespace Lanternloft.Engine;

/// <summary>What a clip gives a field: a number, which also stands for flags and enums, or an asset.</summary>
readonly record struct ClipValue(float Number, Asset? Asset = null);

/// <summary>Reads and writes one kind of <see cref="ClipTarget"/> without boxing.</summary>
abstract class ValueAccess
{
    static readonly ConcurrentDictionary<(Type? Class, string Field), ValueAccess?> _known = new();

    /// <summary>False where there is nothing between two values, as with flags, enums and assets.</summary>
    public bool Blends { get; private init; }

    /// <summary>None where the class lacks the field, or no clip can write its type.</summary>
    public static ValueAccess? Find(ClipTarget target) =>
        _known.GetOrAdd((target.Class, target.Field), static key => Create(key.Class, key.Field));

    public abstract ClipValue Read(EngineObject owner);

    /// <returns>Whether that changed anything.</returns>
    public abstract bool Write(EngineObject owner, ClipValue value);

    static ValueAccess? Create(Type? owner, string field)
    {
        if (owner is null)
            return Flag(new(part => ((SceneObject)part).ActiveSelf, (part, on) => ((SceneObject)part).SetActive(on)));
        if (FieldPath.Find(owner, field) is not { } path) return null;
        if (path.Type.IsAssignableTo(typeof(Asset))) return AssetOf(path.Type, path.Access<Asset?>());

        bool isAngle = owner.IsAssignableTo(typeof(Node))
            && field.StartsWith(nameof(Node.LocalEuler), StringComparison.OrdinalIgnoreCase);
        return Type.GetTypeCode(path.Type) switch
        {
            TypeCode.Boolean => Flag(path.Access<bool>()),
            TypeCode.Byte => Number<byte>(path, value => value, number => byte.CreateSaturating(MathF.Round(number))),
            TypeCode.Int32 => Number<int>(path, value => value, number => (int)MathF.Round(number)),

            // A node reads -10 degrees as 350, from where a blend would go the long way round.
            TypeCode.Single when isAngle => Number<float>(path, value => value > 180 ? value - 360 : value, number => number),
            TypeCode.Single => Number<float>(path, value => value, number => number),
            _ => null,
        };
    }

    static Converted<bool> Flag(FieldAccess<bool> field) => new(field, on => new(on ? 1 : 0), value => value.Number != 0);

    static Converted<T> Number<T>(FieldPath path, Func<T, float> toNumber, Func<float, T> fromNumber) =>
        new(path.Access<T>(), held => new(toNumber(held)), value => fromNumber(value.Number)) { Blends = !path.Type.IsEnum };

    static Converted<Asset?> AssetOf(Type type, FieldAccess<Asset?> field) =>
        new(field, asset => new(0, asset), value => type.IsInstanceOfType(value.Asset) ? value.Asset : null);

    sealed class Converted<T>(FieldAccess<T> field, Func<T, ClipValue> toValue, Func<ClipValue, T> fromValue) : ValueAccess
    {
        public override ClipValue Read(EngineObject owner) => toValue(field.Get(owner));

        public override bool Write(EngineObject owner, ClipValue value)
        {
            T wanted = fromValue(value);
            if (EqualityComparer<T>.Default.Equals(field.Get(owner), wanted)) return false;

            field.Set(owner, wanted);
            return true;
        }
    }
}
