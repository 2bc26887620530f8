namespace Lanternloft.GameRules;

/// <summary>A count of one kind of stock. <see cref="CurrencyMath"/> gives every kind its operators.</summary>
public interface ICurrency<TSelf> : IComparable<TSelf> where TSelf : struct, ICurrency<TSelf>
{
    int Val { get; }

    static abstract explicit operator TSelf(int count);
}
