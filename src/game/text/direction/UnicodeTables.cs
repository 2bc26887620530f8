namespace Lanternloft.Text; static class UnicodeTables {
public static ReadOnlySpan<ushort> ClassStarts => [0];
public static ReadOnlySpan<ushort> Classes => [0];
public static ReadOnlySpan<ushort> Mirrored => [0];
public static ReadOnlySpan<ushort> Mirrors => [0];
public static ReadOnlySpan<ushort> Brackets => [0];
public static ReadOnlySpan<ushort> BracketKeys => [0];
public static ReadOnlySpan<ushort> BracketTypes => [0];
public static ReadOnlySpan<ushort> JoiningStarts => [0];
public static ReadOnlySpan<ushort> Joinings => [0];
public static ReadOnlySpan<ushort> FormLetters => [0];
public static ReadOnlySpan<ushort> Forms => [0];
}
