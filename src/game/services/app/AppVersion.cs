using System.Globalization;

namespace Lanternloft.Services;

/// <summary>The version of the running game.</summary>
public static class AppVersion
{
    public static FullVersion GetFull() => FullVersion.Parse(Platform.Facts.VersionName);

    /// <summary>As players see it, such as "3.7.1".</summary>
    public static string GetBase() => Platform.Facts.VersionName[..^2];

    public static string GetBuildCode() => Platform.Facts.BuildCode.ToString(CultureInfo.InvariantCulture);

    public static AppStoreType GetAppStoreType() => GetFull().Platform;

    public static bool IsBaseEquals(string? compare) => GetBase() == compare;

    public static bool IsTestBuild() => IsBaseEquals("9.9.9");
}
