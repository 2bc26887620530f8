namespace Lanternloft.Services;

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

/// <summary>What the game asks of the libraries that tell which campaign brought a player.</summary>
public interface IAttributionService
{
    bool IsInitialized { get; }

    void Initialize(bool mayTrack);

    void ReportActivation();

    void SetCustomUserId(string id);

    void Event(string eventName, ReadOnlySpan<FAParam> attributes);

    void Report(AdRevenue revenue);
}

/// <summary>What one shown ad has earned.</summary>
public sealed record AdRevenue(
    string Platform, string Currency, double Revenue,
    string AdUnitId, string AdFormat, string Network, string Precision, string Placement);
