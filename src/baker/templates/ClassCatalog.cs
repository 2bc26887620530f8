using System.Reflection;
using System.Xml.Linq;
using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary>The classes that XML can name: those of the engine, the game, and the program that bakes.</summary>
static class ClassCatalog
{
    static readonly Assembly[] _assemblies = [typeof(Component).Assembly, typeof(L).Assembly, Assembly.GetEntryAssembly()!];

    static readonly ILookup<string, Type> _classes = _assemblies
        .SelectMany(assembly => assembly.GetTypes())
        .Where(type => type is { IsClass: true, IsAbstract: false, IsGenericType: false } && !type.IsAssignableTo(typeof(Node)))
        .ToLookup(type => type.Name);

    /// <summary>Classes are written with a capital, objects and fields without.</summary>
    public static bool IsClass(XElement element) => char.IsUpper(element.Name.LocalName[0]);

    public static bool AnyImplements(Type contract) => _classes.SelectMany(named => named).Any(contract.IsAssignableFrom);

    public static Type FindEnum(string name, XObject where)
    {
        Type[] enums = [.. _assemblies.SelectMany(assembly => assembly.GetTypes()).Where(type => type.IsEnum)];
        return Array.FindAll(enums, type => type.Name == name) switch
        {
            [var only] => only,
            [] => throw where.Unknown("enum", name, enums.Select(type => type.Name)),
            _ => throw where.Mistake($"Several enums are called '{name}'; rename one of them."),
        };
    }

    /// <summary>The class that an element is named after.</summary>
    public static Type Find(XElement element, Type baseClass, string kind)
    {
        string name = element.Name.LocalName;
        return _classes[name].Where(Fits).ToArray() switch
        {
            [] => throw element.Unknown(kind, name, _classes.Where(named => named.Any(Fits)).Select(named => named.Key)),
            [var one, var other, ..] when one.Assembly == other.Assembly =>
                throw element.Mistake($"'{name}' may mean {one.FullName} or {other.FullName}; rename one of them."),
            [var found, ..] => found,
        };

        bool Fits(Type type) => type.IsAssignableTo(baseClass);
    }
}
