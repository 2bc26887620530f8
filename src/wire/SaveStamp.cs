using System.Security.Cryptography;

namespace Lanternloft.Wire;

/// <summary>Names a save by its content, so that an upload can say which cloud copy it has seen.</summary>
public readonly record struct SaveStamp(string Text)
{
    public static SaveStamp Of(ReadOnlySpan<byte> save) => new(Convert.ToHexStringLower(SHA256.HashData(save)));
}
