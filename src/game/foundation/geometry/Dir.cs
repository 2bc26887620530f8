namespace Lanternloft.Foundation;

/// <summary>Left, right, bottom and top, one bit each, so that a value can also be a set of them.</summary>
[Flags]
public enum Dir : byte { L = 1, R = 2, B = 4, T = 8 }

/// <summary>Facts about a single direction; a set of several is an error.</summary>
public static class DirUtils
{
    static readonly Dir[] _all = [Dir.L, Dir.R, Dir.B, Dir.T];
    static readonly Vector2Int[] _units = [new(-1, 0), new(1, 0), new(0, -1), new(0, 1)];
    static readonly string[] _letters = ["L", "R", "B", "T"];

    public static ReadOnlySpan<Dir> All => _all;

    public static int Idx(this Dir dir) => Array.IndexOf(_all, dir) is >= 0 and var index
        ? index
        : throw new ArgumentOutOfRangeException(nameof(dir), dir, "expected a single direction");

    /// <summary>One step that way, with y pointing up.</summary>
    public static Vector2Int Unit(this Dir dir) => _units[dir.Idx()];

    public static string Letter(this Dir dir) => _letters[dir.Idx()];

    public static Dir Parse(string letter) => Array.IndexOf(_letters, letter) is >= 0 and var index
        ? _all[index]
        : throw new ArgumentOutOfRangeException(nameof(letter), letter, "expected a Dir letter");
}
