namespace Lanternloft.Desktop;

/// <summary>Where a run keeps its files. One that nobody watches gets a throw-away folder, not the real save.</summary>
sealed record PlayerFolders(string Data, string? Cache = null, bool IsThrowAway = false) : IDisposable
{
    const string Name = "lanternloft";

    public static PlayerFolders For(CommandLine line) => line switch
    {
        { DataFolder: { } chosen } => new(chosen),
        { IsUnattended: true } => new(Directory.CreateTempSubdirectory(Name + "-").FullName, IsThrowAway: true),
        _ => new(Path.Combine(SystemFolder(Environment.SpecialFolder.LocalApplicationData), Name), SystemCache()),
    };

    public void Dispose()
    {
        if (IsThrowAway) Directory.Delete(Data, recursive: true);
    }

    static string? SystemCache()
    {
        if (!OperatingSystem.IsLinux()) return null;

        return Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is ['/', ..] caches
            ? Path.Combine(caches, Name)
            : Path.Combine(SystemFolder(Environment.SpecialFolder.UserProfile), ".cache", Name);
    }

    static string SystemFolder(Environment.SpecialFolder folder) =>
        Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);
}
