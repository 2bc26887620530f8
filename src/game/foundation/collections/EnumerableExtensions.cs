namespace Lanternloft.Foundation;

public static class EnumerableExtensions
{
    public static IEnumerable<T> Except<T>(this IEnumerable<T> items, Func<T, bool> predicate) =>
        items.Where(item => !predicate(item));

    /// <summary>Such as "[1,2,3]".</summary>
    public static string BracketJoin<T>(this IEnumerable<T> items, char separator = ',', char open = '[', char close = ']') =>
        $"{open}{string.Join(separator, items)}{close}";
}
