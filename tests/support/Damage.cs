namespace Lanternloft.Tests;

static class Damage
{
    /// <summary>The file cut off at every length, and with each byte in turn made wrong in three ways.</summary>
    public static IEnumerable<byte[]> EveryWay(byte[] good) => Enumerable.Range(0, good.Length).SelectMany(at => new byte[][]
    {
        good[..at],
        [.. good[..at], (byte)(good[at] ^ 1), .. good[(at + 1)..]],
        [.. good[..at], 0x7F, .. good[(at + 1)..]],
        [.. good[..at], 0xFF, .. good[(at + 1)..]],
    });
}
