using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Lanternloft.Services;

/// <summary>The secret by which an answer from support finds this installation. An inquiry carries only its hash.</summary>
public sealed class InquiryReplyKey(IPref prefs)
{
    readonly PrefStr _key = prefs.Str("Rk7pYw");

    public static string Mint() => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));

    public static string Hash(string key) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    /// <summary>The same one until it is deleted.</summary>
    public string Take()
    {
        if (_key.Value == "")
        {
            _key.Value = Mint();
            _key.Flush();
        }
        return _key.Value;
    }

    public void Delete() => _key.Delete();
}
