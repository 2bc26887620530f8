using Lanternloft.Services;
using Lanternloft.Wire;

namespace Lanternloft.Trials;

/// <summary>A device that posts whatever bytes it is given, where the game's clients only post good ones.</summary>
sealed class RawDevice
{
    public DeviceSecret Secret { get; } = new();

    /// <param name="secret">Is sent in place of the device's own.</param>
    public Task<HttpReply> PostAsync(string url, byte[] body, string? secret = null, SaveStamp? replaces = null)
    {
        var headers = new Dictionary<string, string> { [Protocol.SecretHeader] = secret ?? Secret.Take()! };
        if (replaces is { } stamp) headers[Protocol.ReplacesHeader] = stamp.Text;
        return TestServer.SendPatiently(new(url) { Body = body, ContentType = Protocol.ContentType, Headers = headers });
    }

    public async Task<ulong> CreateAccountAsync(ServiceSettings server, byte[] save) => new DataReader(
        (await PostAsync(server.AccountServer + Protocol.CreateGuestAccount, new DataWriter().AddBlob(save).GetData())).Bytes)
        .ReadU64();
}
