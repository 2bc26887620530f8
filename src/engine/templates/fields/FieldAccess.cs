namespace Lanternloft.Engine;

/// <summary>Reads and writes one place in an object without boxing.</summary>
/// <typeparam name="T">For an enum, the number behind it; for any asset, <see cref="Asset"/>.</typeparam>
public sealed record FieldAccess<T>(Func<object, T> Get, Action<object, T> Set);

/// <summary>The accessors that are generated for the template fields of each assembly.</summary>
public static class GeneratedFields
{
    static Func<Type, string, object?>[] _tables = [];

    /// <summary>Called while an assembly is loaded.</summary>
    /// <param name="table">Gives the <see cref="FieldAccess{T}"/> of a class and a path such as "color.a", or none.</param>
    public static void Add(Func<Type, string, object?> table) => _tables = [.. _tables, table];

    internal static object? Find(Type owner, string path)
    {
        foreach (var table in _tables)
            if (table(owner, path) is { } access) return access;
        return null;
    }
}
