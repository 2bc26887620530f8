namespace Lanternloft.Services;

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
