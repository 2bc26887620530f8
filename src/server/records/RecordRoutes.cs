using System.Buffers;
using System.Net.Sockets;
using System.Security.Cryptography;
using Lanternloft.Wire;
using Microsoft.AspNetCore.Http.Features;

namespace Lanternloft.Server;

/// <summary>A posted record, and who sent it.</summary>
/// <param name="Device">The hash of the sender's secret. The secret itself goes no further than the route.</param>
/// <param name="Sender">The network that the request came from, for counting guesses.</param>
sealed record Request(DataReader Body, byte[] Device, string Sender)
{
    public string? SocialProof { get; init; }

    public SaveStamp? Replaces { get; init; }
}

sealed record Answer(int Status, DataWriter? Body = null)
{
    public static Answer Done { get; } = new(StatusCodes.Status200OK);
    public static Answer Nothing { get; } = new(StatusCodes.Status204NoContent);
    public static Answer Rejected { get; } = new(StatusCodes.Status400BadRequest);

    /// <summary>The same for a wrong secret and an account that does not exist, so that nobody can tell which do.</summary>
    public static Answer Stranger { get; } = new(StatusCodes.Status401Unauthorized);

    public static Answer Of(Func<DataWriter, DataWriter> write) => new(StatusCodes.Status200OK, write(new DataWriter()));
}

/// <summary>Routes that take a binary record from a device, and give one back.</summary>
static class RecordRoutes
{
    /// <summary>The largest save that could not be compressed, and the fields before it.</summary>
    public const int MostBodyBytes = Blob.MostInflatedBytes + 1024;

    public static void MapRecord(this IEndpointRouteBuilder routes, string path, Func<Request, Task<Answer>> handle) =>
        routes.MapPost(path, async http =>
        {
            Answer answer = await AnswerAsync(http, handle);
            http.Response.StatusCode = answer.Status;
            if (answer.Body?.GetData() is not { } bytes) return;

            (http.Response.ContentType, http.Response.ContentLength) = (Protocol.ContentType, bytes.Length);
            await http.Response.Body.WriteAsync(bytes, http.RequestAborted);
        });

    static async Task<Answer> AnswerAsync(HttpContext http, Func<Request, Task<Answer>> handle)
    {
        http.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBodyBytes;
        IHeaderDictionary headers = http.Request.Headers;
        if (HashOf(headers[Protocol.SecretHeader].ToString()) is not { } device) return Answer.Stranger;

        var body = new MemoryStream();
        try
        {
            await http.Request.Body.CopyToAsync(body, http.RequestAborted);
        }
        catch (IOException error)
        {
            return error is BadHttpRequestException refused ? new(refused.StatusCode) : Answer.Rejected;
        }

        return await handle(new(new DataReader(body.ToArray()), device, http.Sender())
        {
            SocialProof = headers[Protocol.ProofHeader],
            Replaces = (string?)headers[Protocol.ReplacesHeader] is { } stamp ? new SaveStamp(stamp) : null,
        });
    }

    // A secret is 256 random bits, so a plain hash protects it as well as a slow and salted one would.
    static byte[]? HashOf(string secret)
    {
        Span<byte> bytes = stackalloc byte[Protocol.SecretBytes];
        OperationStatus status = Convert.FromHexString(secret, bytes, out _, out int count);
        return status == OperationStatus.Done && count == bytes.Length ? SHA256.HashData(bytes) : null;
    }

    /// <summary>The network that a request came from. One household has a whole /64 of IPv6 addresses.</summary>
    public static string Sender(this HttpContext http) =>
        http.Connection.RemoteIpAddress is { AddressFamily: AddressFamily.InterNetworkV6, IsIPv4MappedToIPv6: false } address
            ? Convert.ToHexString(address.GetAddressBytes(), 0, 8)
            : $"{http.Connection.RemoteIpAddress}";
}
