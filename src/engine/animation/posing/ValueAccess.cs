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
        if (owner is null) return Flag(part => ((SceneObject)part).ActiveSelf, (part, on) => ((SceneObject)part).SetActive(on));
        if (FieldPath.Find(owner, field) is not { } path) return null;

        if (path.Type.IsAssignableTo(typeof(Asset)))
            return (ValueAccess)Activator.CreateInstance(typeof(AssetField<>).MakeGenericType(path.Type), path)!;

        bool isAngle = owner.IsAssignableTo(typeof(Node))
            && field.StartsWith(nameof(Node.LocalEuler), StringComparison.OrdinalIgnoreCase);
        return Type.GetTypeCode(path.Type) switch
        {
            TypeCode.Boolean => Flag(path.Getter<bool>(), path.Setter<bool>()),
            TypeCode.Byte => Number<byte>(path, value => value, number => byte.CreateSaturating(MathF.Round(number))),
            TypeCode.Int32 => Number<int>(path, value => value, number => (int)MathF.Round(number)),

            // A node reads -10 degrees as 350, from where a blend would go the long way round.
            TypeCode.Single when isAngle => Number<float>(path, value => value > 180 ? value - 360 : value, number => number),
            TypeCode.Single => Number<float>(path, value => value, number => number),
            _ => null,
        };
    }

    static Converted<bool> Flag(Func<object, bool> get, Action<object, bool> set) =>
        new(get, set, on => new(on ? 1 : 0), value => value.Number != 0);

    static Converted<T> Number<T>(FieldPath path, Func<T, float> toNumber, Func<float, T> fromNumber) =>
        new(path.Getter<T>(), path.Setter<T>(), held => new(toNumber(held)), value => fromNumber(value.Number))
        {
            Blends = !path.Type.IsEnum,
        };

    class Converted<T>(Func<object, T> get, Action<object, T> set, Func<T, ClipValue> toValue, Func<ClipValue, T> fromValue)
        : ValueAccess
    {
        public override ClipValue Read(EngineObject owner) => toValue(get(owner));

        public override bool Write(EngineObject owner, ClipValue value)
        {
            T wanted = fromValue(value);
            if (EqualityComparer<T>.Default.Equals(get(owner), wanted)) return false;

            set(owner, wanted);
            return true;
        }
    }

    sealed class AssetField<T>(FieldPath path)
        : Converted<T?>(path.Getter<T?>(), path.Setter<T?>(), asset => new(0, asset), value => value.Asset as T) where T : Asset;
}
