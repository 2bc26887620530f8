namespace Lanternloft.Foundation;

/// <summary>What the game asks of an analytics library with its crash reporter. Any thread may call.</summary>
public interface IAnalyticsService
{
    /// <returns>False when the library cannot run on this device.</returns>
    Task<bool> StartAsync();

    void Log(string eventName, ReadOnlySpan<FAParam> parameters);

    /// <param name="value">Null clears the property.</param>
    void SetUserProperty(string name, string? value);

    void SetCrashKey(string key, string value);

    void SetUserId(string id);

    void ReportNonFatal(Exception error);
}
