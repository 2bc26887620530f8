using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Lanternloft.Tests;

/// <summary>A web server on this machine that answers with raw text, so that it can also misbehave.</summary>
sealed class LoopbackServer : IDisposable
{
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentQueue<TcpClient> _clients = new();
    readonly Func<string, string?> _answer;

    /// <param name="answer">Gets the whole request. Null keeps the client waiting.</param>
    public LoopbackServer(Func<string, string?> answer)
    {
        _answer = answer;
        _listener.Start();
        Task.Run(ServeAsync);
    }

    public string Url => $"http://{_listener.LocalEndpoint}";

    public ConcurrentQueue<string> Requests { get; } = new();

    public static string Answer(int status, string body = "", string header = "Server: loopback") =>
        $"HTTP/1.1 {status} Status\r\n{header}\r\nConnection: close\r\n"
        + $"Content-Length: {Encoding.UTF8.GetByteCount(body)}\r\n\r\n{body}";

    public void Dispose()
    {
        _listener.Dispose();
        foreach (TcpClient client in _clients) client.Dispose();
    }

    async Task ServeAsync()
    {
        try
        {
            while (true)
            {
                TcpClient client = await _listener.AcceptTcpClientAsync();
                _clients.Enqueue(client);
                await ServeAsync(client);
            }
        }
        catch (Exception error) when (error is SocketException or InvalidOperationException)
        {
            // The test is over.
        }
    }

    async Task ServeAsync(TcpClient client)
    {
        try
        {
            string request = await ReadAsync(new StreamReader(client.GetStream(), Encoding.Latin1));
            Requests.Enqueue(request);
            if (_answer(request) is not { } answer) return;

            await client.GetStream().WriteAsync(Encoding.UTF8.GetBytes(answer));
            client.Dispose();
        }
        catch (IOException)
        {
            // The client has changed its mind.
        }
    }

    static async Task<string> ReadAsync(StreamReader reader)
    {
        var request = new StringBuilder();
        char[] body = [];
        while (await reader.ReadLineAsync() is { Length: > 0 } line)
        {
            request.Append(line).Append('\n');
            if (line.Split(": ") is ["Content-Length", var length]) body = new char[int.Parse(length)];
        }
        if (body is not []) await reader.ReadBlockAsync(body);
        return request.Append('\n').Append(body).ToString();
    }
}
