namespace Lanternloft.Services;

/// <summary>A few switches that the makers can change without a new build. The fields' names are the keys of the file.</summary>
public sealed class VersionConfig
{
    /// <summary>Keeps the preloading of ads from being started again once it has stopped.</summary>
    public bool DirectPreloadRestartOff;

    /// <summary>0 leaves it to the game.</summary>
    public int DirectBannerRefreshSec, DirectBannerMaxWidthPt;
}

public static class VersionConfigFetcher
{
    const string FileName = "config_android_v2.json";
    const int TimeoutSeconds = 5;

    /// <summary>Null until a fetch has succeeded, so every reader needs defaults of its own.</summary>
    public static VersionConfig? Cached { get; internal set; }

    /// <returns>Null without a file host and after any failure; the next call then tries again.</returns>
    public static async Task<VersionConfig?> FetchAsync()
    {
        if (Cached is null && ServiceSettings.Current.FileHost is { } host)
            Cached = await Requester.GetJsonObjectAsync<VersionConfig>(host + FileName, TimeoutSeconds) ?? Cached;
        return Cached;
    }
}
