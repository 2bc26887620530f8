using System.Security.Cryptography;
using Lanternloft.Wire;

namespace Lanternloft.Server;

/// <summary>The secret without which nobody can send a device a command. It is made at the first start.</summary>
sealed class OwnerKey(string dataFolder)
{
    readonly byte[] _secret = PrivateFile.ReadOrMake(
        Path.Combine(dataFolder, "owner.key"), () => RandomNumberGenerator.GetBytes(Protocol.SecretBytes));

    /// <summary>As it travels in the <see cref="Protocol.SecretHeader"/>.</summary>
    public string Secret => Convert.ToHexString(_secret);

    public bool Fits(byte[]? hash) => hash is not null && CryptographicOperations.FixedTimeEquals(hash, SHA256.HashData(_secret));
}
