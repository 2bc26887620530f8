namespace Lanternloft.GameRules;

/// <summary>A count of one kind of stock. <see cref="CurrencyMath"/> gives every kind its operators.</summary>
public interface ICurrency<TSelf> : IComparable<TSelf> where TSelf : struct, ICurrency<TSelf>
{
    int Val { get; }

    static abstract explicit operator TSelf(int count);
}

/// <summary>Arithmetic within one currency. The operators neither cap nor floor; the checked forms do.</summary>
public static class CurrencyMath
{
    /// <summary>The largest count that survives a checked addition. Counts are saved in 16 bits.</summary>
    public const int Cap = ushort.MaxValue - 1;

    extension<T>(T amount) where T : struct, ICurrency<T>
    {
        public bool E0 => amount.Val == 0;
        public bool N0 => amount.Val != 0;
        public bool GT0 => amount.Val > 0;

        public static T operator +(T a, T b) => (T)(a.Val + b.Val);
        public static T operator -(T a, T b) => (T)(a.Val - b.Val);
        public static T operator *(T a, int times) => (T)(a.Val * times);
        public static T operator ++(T a) => (T)(a.Val + 1);
        public static T operator --(T a) => (T)(a.Val - 1);

        public static bool operator <(T a, T b) => a.Val < b.Val;
        public static bool operator >(T a, T b) => a.Val > b.Val;
        public static bool operator <=(T a, T b) => a.Val <= b.Val;
        public static bool operator >=(T a, T b) => a.Val >= b.Val;

        /// <summary>Logs and stops at <see cref="Cap"/>, but never takes away what was there.</summary>
        public static T AddChecked(T a, T b)
        {
            if ((long)a.Val + b.Val <= Cap) return a + b;

            L.E($"Past the cap - a={a}, b={b}");
            return (T)Math.Max(a.Val, Cap);
        }

        /// <summary>Logs and stops at zero.</summary>
        public static T SubChecked(T a, T b)
        {
            if (a >= b) return a - b;

            L.E($"Below zero - a={a}, b={b}");
            return default;
        }
    }
}
