using System.IO.Hashing;

namespace Lanternloft.Baker;

/// <summary>Baked bytes that are known by their hash, so one need not fetch them to learn that they are as before.</summary>
sealed record Payload(UInt128 Hash, Func<byte[]> Fetch)
{
    public static Payload Of(byte[] bytes) => new(XxHash128.HashToUInt128(bytes), () => bytes);
}
