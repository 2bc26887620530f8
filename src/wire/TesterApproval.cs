using System.Security.Cryptography;
using System.Text;

namespace Lanternloft.Wire;

/// <summary>The tester server's word that one device is approved: an ECDSA signature over the device's id, in Base64.</summary>
public static class TesterApproval
{
    public static string Sign(string deviceId, ECDsa key) =>
        Convert.ToBase64String(key.SignData(Statement(deviceId), HashAlgorithmName.SHA256));

    /// <param name="publicKey">The server's SubjectPublicKeyInfo, in Base64.</param>
    public static bool Proves(string answer, string deviceId, string publicKey)
    {
        try
        {
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
            return key.VerifyData(Statement(deviceId), Convert.FromBase64String(answer), HashAlgorithmName.SHA256);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return false;
        }
    }

    static byte[] Statement(string deviceId) => Encoding.UTF8.GetBytes($"approved tester\n{deviceId}");
}
