using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>The kind of store that a build was made for.</summary>
public enum AppStoreType : byte { Plain = 1, WithGamesService = 2 }

/// <summary>A version of the game, whatever its store, such as 3.7.1.</summary>
public readonly record struct BaseVersion(byte Major, byte Minor, byte Revision) : IComparable<BaseVersion>
{
    /// <summary>Fields that are left out are 0.</summary>
    public static BaseVersion Parse(string text)
    {
        string[] fields = [.. text.Split('.', count: 3), "0", "0"];
        return new(Field(fields[0]), Field(fields[1]), Field(fields[2]));
    }

    public FullVersion ToFull(AppStoreType store) => new((uint)(Major << 24 | Minor << 16 | Revision << 8 | (byte)store));

    public int CompareTo(BaseVersion other) => ToFull(default).CompareTo(other.ToFull(default));

    public override string ToString() => $"{Major}.{Minor}.{Revision}";

    public static bool operator <(BaseVersion a, BaseVersion b) => a.CompareTo(b) < 0;
    public static bool operator >(BaseVersion a, BaseVersion b) => b < a;

    static byte Field(string digits) => int.Parse(digits, CultureInfo.InvariantCulture) is >= 0 and <= byte.MaxValue and var field
        ? (byte)field
        : throw new ArgumentOutOfRangeException(nameof(digits), "Version field must fit in a byte.");
}

/// <summary>A stored version of the game: major, minor, revision and store, one byte each from the highest down.</summary>
public readonly record struct FullVersion(uint Value) : IComparable<FullVersion>
{
    public static FullVersion None => default;

    public BaseVersion Base => new((byte)(Value >> 24), (byte)(Value >> 16), (byte)(Value >> 8));

    public AppStoreType Platform => (AppStoreType)Value;

    /// <param name="name">A version, a 0 and the store: 3.7.102 is 3.7.1 for store 2, and an X stands for store 1.</param>
    public static FullVersion Parse(string name) => BaseVersion.Parse(name[..^2]).ToFull(name[^1] switch
    {
        '1' or 'X' => AppStoreType.Plain,
        '2' => AppStoreType.WithGamesService,
        _ => throw new NotImplementedException($"Not supported store type: {name}"),
    });

    public int CompareTo(FullVersion other) => Value.CompareTo(other.Value);

    public override string ToString() => $"{Base}0{(byte)Platform}";

    public static explicit operator uint(FullVersion version) => version.Value;
    public static explicit operator FullVersion(uint stored) => new(stored);
    public static bool operator <(FullVersion a, FullVersion b) => a.Value < b.Value;
    public static bool operator >(FullVersion a, FullVersion b) => b < a;
}
