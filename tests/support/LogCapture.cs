using System.Collections.Concurrent;

namespace Lanternloft.Tests;

/// <summary>Collects what one test logs, also from the tasks it starts, and nothing of the tests that run beside it.</summary>
sealed class LogCapture : IDisposable
{
    static readonly AsyncLocal<LogCapture?> _current = new();

    readonly ConcurrentQueue<(LogKind Kind, string Message)> _entries = new();
    readonly LogCapture? _outer = _current.Value;

    public LogCapture() => _current.Value = this;

    public IReadOnlyList<(LogKind Kind, string Message)> Entries => [.. _entries];

    public IReadOnlyList<string> Messages => [.. _entries.Select(entry => entry.Message)];

    /// <summary>Asserts that exactly one entry was logged, and that it contains the text.</summary>
    public void AssertOnly(string text) => Assert.Contains(text, Assert.Single(Messages));

    public void Dispose() => _current.Value = _outer;

    public static void Listen()
    {
        EngineLog.Enabled = false;
        EngineLog.Written += (message, _, kind) => _current.Value?._entries.Enqueue((kind, message));
    }
}
