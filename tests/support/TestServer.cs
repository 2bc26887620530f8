using System.Collections.Concurrent;
using System.Net;
using Lanternloft.Server;

namespace Lanternloft.Tests;

/// <summary>The real server of src/server, on a free port and with a data folder of its own.</summary>
sealed class TestServer : IDisposable
{
    readonly TempFolder _data = new();
    readonly LoftServer _server;
    bool _isStopped;

    /// <param name="baked">What it serves content from; the game's own unless given.</param>
    public TestServer(string? baked = null)
    {
        var options = new ServerOptions
        {
            Listen = new(IPAddress.Loopback, 0),
            BakedFolder = baked ?? Folders.Assets,
            DataFolder = _data.Path,
            Log = Log.Enqueue,
        };

        // On a worker, because what the test's own thread awaits only resumes in a frame.
        _server = Task.Run(() => LoftServer.StartAsync(options)).GetAwaiter().GetResult();
        File.WriteAllText(SettingsFile, _server.Settings);
        Settings = ServiceSettings.Parse(_server.Settings);
    }

    /// <summary>The addresses of its services.</summary>
    public ServiceSettings Settings { get; }

    /// <summary>The same, for the --settings of the real program.</summary>
    public string SettingsFile => _data["settings.json"];

    public Faults Faults => _server.Faults;

    /// <summary>A line for each answer that has begun, such as "GET /c/NAME bytes=4- 206".</summary>
    public ConcurrentQueue<string> Log { get; } = new();

    public void Stop()
    {
        if (_isStopped) return;

        _isStopped = true;
        Task.Run(() => _server.DisposeAsync().AsTask()).GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        Stop();
        _data.Dispose();
    }
}
