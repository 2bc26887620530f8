using Lanternloft.Services;
using Lanternloft.Wire;

namespace Lanternloft.Devtools;

/// <summary>
/// Keeps a line open from a tester's device to the test hub, whose owner drives the game over it. It asks for one operation at
/// a time. Save upload and trace start and stop with it. See docs/hub.md.
/// </summary>
public static class DeviceRelay
{
    const int PollSeconds = 40, AnswerSeconds = 120;
    const float LongestPause = 30;

    static CancellationTokenSource? _running;

    // Ends the question that is under way, and nothing else.
    static CancellationTokenSource? _drop;

    /// <summary>Whether no frames run, so that no operation could. A desktop plays on without the focus.</summary>
    public static bool Away => AppEvents.IsPaused;

    /// <summary>Does nothing while it runs, or on a device that is not a tester's.</summary>
    /// <param name="origin">The hub's address, which ends in a slash.</param>
    public static void EnsureStarted(string origin)
    {
        if (_running is not null || !CandyCheck.IsApproved()) return;

        _running = new();
        var log = new RelayLog();
        EngineLog.Written += log.Record;
        AppEvents.Pause += DropPoll;
        CandyCheck.Deactivated += Stop;
        _running.Token.Register(() => EngineLog.Written -= log.Record);

        LoopAsync(origin, new(log), _running.Token).Forget();
        DeviceSaveUpload.Start(origin, _running.Token);
        DeviceTrace.Start(origin, _running.Token);
    }

    /// <summary>Ends all that it has under way, at once. It can be started again.</summary>
    public static void Stop()
    {
        if (_running is not { } running) return;

        _running = null;
        AppEvents.Pause -= DropPoll;
        CandyCheck.Deactivated -= Stop;
        running.Cancel();
    }

    /// <summary>Puts the device on the hub's list, on which it no longer was. A failure only means another refusal.</summary>
    public static Task EnrollAsync(string origin, CancellationToken stopped) =>
        Http.Send(CandyCheck.SignedCall($"{origin}e?{DeviceAbout.About}") with { TimeoutSeconds = PollSeconds }, stopped);

    static async Task LoopAsync(string origin, RelayOperations operations, CancellationToken stopped)
    {
        float pause = 1;
        bool isFailing = false;
        while (true)
        {
            await Wait.While(static () => Away, stopped);
            if (await PollAsync(origin, stopped) is not { } reply) continue;

            if (!reply.IsError())
            {
                (pause, isFailing) = (1, false);
                if (reply.Status != HubStatus.NoCommand) await AnswerAsync(origin, operations, reply, stopped);
                continue;
            }

            if (reply.Status == HubStatus.Stranger) await EnrollAsync(origin, stopped);
            if (reply.End == HttpEnd.ConnectionError && isFailing.ToTrue())
                EngineLog.Warn($"[DeviceRelay] poll failed - retry_in={pause}s, error={reply.Error}");

            await Wait.RealSeconds(pause, stopped);
            pause = Math.Min(pause * 2, LongestPause);
        }
    }

    /// <returns>Null when the question was dropped.</returns>
    static async Task<HttpReply?> PollAsync(string origin, CancellationToken stopped)
    {
        using var drop = _drop = CancellationTokenSource.CreateLinkedTokenSource(stopped);
        try
        {
            HttpCall call = CandyCheck.SignedCall($"{origin}n?{DeviceAbout.About}");
            return await Http.Send(call with { TimeoutSeconds = PollSeconds }, drop.Token);
        }
        catch (OperationCanceledException) when (!stopped.IsCancellationRequested)
        {
            return null;
        }
        finally
        {
            _drop = null;
        }
    }

    static void DropPoll(bool isPaused)
    {
        if (isPaused) _drop?.Cancel();
    }

    static async Task AnswerAsync(string origin, RelayOperations operations, HttpReply command, CancellationToken stopped)
    {
        RelayOperations.Outcome outcome = await operations.RunAsync(command.Text);

        // A relaunch or a quit would take the answer with it, so it goes out first. Nobody can help it if it is lost.
        string id = command.Headers.GetValueOrDefault(Protocol.CommandHeader, "");
        HttpCall answer = CandyCheck.SignedCall($"{origin}a?{CandyCheck.Device}&c={CandyCheck.E(id)}") with
        {
            Body = outcome.Answer.Body,
            ContentType = outcome.Answer.ContentType,
            TimeoutSeconds = AnswerSeconds,
        };
        await Http.Send(answer, stopped).Quietly();
        RelayOperations.Tell(outcome);
    }
}
