using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>Up to four objects for one injection. They are matched by type, before the container is asked.</summary>
public readonly struct ArgumentArray
{
    readonly object? _arg1, _arg2, _arg3, _arg4;

    public ArgumentArray(object? arg1) => (Length, _arg1) = (1, arg1);

    public ArgumentArray(object? arg1, object? arg2) : this(arg1) => (Length, _arg2) = (2, arg2);

    public ArgumentArray(object? arg1, object? arg2, object? arg3) : this(arg1, arg2) => (Length, _arg3) = (3, arg3);

    public ArgumentArray(object? arg1, object? arg2, object? arg3, object? arg4) : this(arg1, arg2, arg3) =>
        (Length, _arg4) = (4, arg4);

    public int Length { get; }

    public bool Any => Length != 0;

    /// <summary>Null from <see cref="Length"/> up to the fourth slot.</summary>
    public object? this[int index] => index switch
    {
        0 => _arg1,
        1 => _arg2,
        2 => _arg3,
        3 => _arg4,
        _ => throw new ArgumentOutOfRangeException(nameof(index), index, "There are only four slots for arguments."),
    };

    /// <summary>The first argument that is an instance of the type.</summary>
    public bool TryGet(Type type, [NotNullWhen(true)] out object? argument)
    {
        for (int i = 0; i < Length; i++)
        {
            argument = this[i];
            if (type.IsInstanceOfType(argument)) return true;
        }

        argument = null;
        return false;
    }

    /// <inheritdoc cref="TryGet(Type, out object?)"/>
    public bool TryGet<T>([MaybeNullWhen(false)] out T argument)
    {
        bool isGiven = TryGet(typeof(T), out object? given);
        argument = isGiven ? (T)given! : default;
        return isGiven;
    }

    public T Get<T>() => TryGet<T>(out var argument) ? argument : throw new KeyNotFoundException(typeof(T).Name);

    public static ArgumentArray operator +(ArgumentArray arguments, object? next) => arguments.Length switch
    {
        0 => new(next),
        1 => new(arguments._arg1, next),
        2 => new(arguments._arg1, arguments._arg2, next),
        3 => new(arguments._arg1, arguments._arg2, arguments._arg3, next),
        _ => throw new ArgumentOutOfRangeException(nameof(next), "An injection takes four arguments at most."),
    };
}
