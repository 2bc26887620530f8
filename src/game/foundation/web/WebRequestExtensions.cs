namespace Lanternloft.Foundation;

public static class WebRequestExtensions
{
    public static bool IsError(this HttpReply reply) =>
        reply.End is HttpEnd.ConnectionError or HttpEnd.ProtocolError or HttpEnd.DataError;
}
