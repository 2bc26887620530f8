using System.Security.Cryptography;
using Lanternloft.Wire;

namespace Lanternloft.Server;

/// <summary>Signs approvals. The key is made at the first start and lies in the server's data folder.</summary>
sealed class ApprovalKey : IDisposable
{
    readonly ECDsa _key = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    /// <exception cref="IOException">The file is damaged, or cannot be read or written.</exception>
    public ApprovalKey(string dataFolder)
    {
        string path = Path.Combine(dataFolder, "approval.key");
        byte[] stored = PrivateFile.ReadOrMake(path, _key.ExportPkcs8PrivateKey);
        try
        {
            _key.ImportPkcs8PrivateKey(stored, out _);
        }
        catch (CryptographicException error)
        {
            throw new IOException($"'{path}' is damaged. Delete it, and give the devices the new settings.", error);
        }
    }

    /// <summary>For the game's settings.</summary>
    public string Public => Convert.ToBase64String(_key.ExportSubjectPublicKeyInfo());

    public string Sign(string deviceId) => TesterApproval.Sign(deviceId, _key);

    public void Dispose() => _key.Dispose();
}
