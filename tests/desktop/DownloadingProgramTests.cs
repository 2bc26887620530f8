using System.Diagnostics;
using Lanternloft.Downloads;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

/// <summary>The real program against the real server.</summary>
public sealed class DownloadingProgramTests : IDisposable
{
    const int SentBytes = 1000;

    readonly TempFolder _folder = new();
    readonly TestServer _server = new(baked: Baked);

    // Not Folders.Assets, which the tests that run meanwhile may point elsewhere.
    static string Baked => Path.GetFullPath("../../../baked", AppContext.BaseDirectory);

    public void Dispose()
    {
        _server.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void A_game_that_was_killed_during_a_download_resumes_it()
    {
        DirectoryInfo cache = Directory.CreateDirectory(_folder["cache/content"]);
        _server.Faults.Add(new() { PathHolds = ".ogg", CutAfter = SentBytes, Stalls = true });
        PlayUntilKilled(() => Halves() is not []);
        string name = Path.GetFileNameWithoutExtension(Halves()[0].Name), cached = Path.Combine(cache.FullName, name);

        _server.Faults.Clear();
        PlayUntilKilled(() => File.Exists(cached));

        Assert.Equal(File.ReadAllBytes(Path.Combine(Baked, ShippedContent.Folder, name)), File.ReadAllBytes(cached));
        Assert.Equal(
            [$"GET /c/{name} 200", $"GET /c/{name} bytes={SentBytes}- 206"], _server.Log.Where(line => line.Contains(name)));

        FileInfo[] Halves() => [.. cache.GetFiles("*.ogg.part").Where(part => part.Length == SentBytes)];
    }

    [Fact]
    public async Task With_the_server_gone_the_game_plays_on_without_a_complaint()
    {
        _server.Stop();

        using Process game = Start("+1 focus off\nfocus on\n+40 quit");

        Assert.Equal((0, ""), await game.EndAsync());
    }

    Process Start(string script) => DesktopProgram.Start(
        "--home", "--headless", "--size", "90x160", "--data", _folder.Path, "--settings", _server.SettingsFile,
        "--script", _folder.Write("walk", script));

    void PlayUntilKilled(Func<bool> isTime)
    {
        using Process game = Start("900000 quit");
        try
        {
            for (var waited = Stopwatch.StartNew(); !isTime();)
                Assert.False(game.WaitForExit(milliseconds: 20) || waited.Elapsed.TotalMinutes > 5, "The download never came.");
        }
        finally
        {
            game.Kill();
            game.WaitForExit();
        }
    }
}
