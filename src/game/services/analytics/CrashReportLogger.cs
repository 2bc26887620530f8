namespace Lanternloft.Services;

/// <summary>Forwards the errors of the engine's log to the crash reporter. The log itself goes on either way.</summary>
public static class CrashReportLogger
{
    static volatile bool _enabled;

    public static void EnableLogging()
    {
        _enabled = true;
        EngineLog.Written -= Forward;
        EngineLog.Written += Forward;
        AppEvents.Quitting -= DisableLogging;
        AppEvents.Quitting += DisableLogging;
    }

    public static void DisableLogging() => _enabled = false;

    static void Forward(string message, string stackTrace, LogKind kind)
    {
        if (!_enabled || kind != LogKind.Error) return;

        AnalyticsUtils.Service?.ReportNonFatal(message.StartsWith(AudioClip.ErrorStart, StringComparison.Ordinal)
            ? new AudioError(message, stackTrace)
            : new LoggedError(message, stackTrace));
    }

    /// <summary>A line of the log, with the place where it was written.</summary>
    public class LoggedError(string message, string stackTrace) : Exception(message)
    {
        public override string StackTrace => stackTrace;
    }

    /// <summary>A class of its own, since the reporter groups by class.</summary>
    public sealed class AudioError(string message, string stackTrace) : LoggedError(message, stackTrace);
}
