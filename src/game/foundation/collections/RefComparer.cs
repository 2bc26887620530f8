using System.Runtime.CompilerServices;

namespace Lanternloft.Foundation;

/// <summary>Compares by identity, whatever the type's own equality says.</summary>
public sealed class RefComparer<T> : IEqualityComparer<T> where T : class
{
    public bool Equals(T? a, T? b) => ReferenceEquals(a, b);

    public int GetHashCode(T value) => RuntimeHelpers.GetHashCode(value);
}

public static class RefComparer
{
    /// <summary>Serves as the comparer of any class.</summary>
    public static RefComparer<object> Instance { get; } = new();
}
