using System.Diagnostics;
using Lanternloft.Accounts;
using Lanternloft.State;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

/// <summary>The real program against the real account server.</summary>
public sealed class SyncingProgramTests
{
    [Fact]
    public async Task A_connected_game_takes_the_copy_that_is_ahead_at_the_title()
    {
        using var folder = new TempFolder();
        using var server = new TestServer();
        var today = GameDate.FromLocal(new DateTime(2025, 5, 14, 0, 0, 0, DateTimeKind.Local));
        UserData ahead = UserData.Newb(today), behind = UserData.Newb(today);
        ahead.Statistics.RewardedAdWatch = 77;
        var secret = new DeviceSecret(folder[$"{DeviceSecret.FolderName}/Device"]);
        Mid mid = (await server.Device(secret).CreateGuestAccountAsync(ahead.Flat()))!.Value;
        SafeFile.Write(folder["UserData.bin"], behind.Flat());
        folder.Write("preferences.json", $$"""{ "muNQfmT5": "{{mid.Str()}}" }""");

        // The title starts by itself after three seconds, which must not pass while the answer is on its way.
        using Process game = DesktopProgram.Start(
            "--headless", "--size", "90x160", "--data", folder.Path,
            "--settings", folder.Write("settings.json", $$"""{ "accountServer": "{{server.Settings.AccountServer}}" }"""),
            "--script", folder.Write("walk", "see TitleUI\nanswered\ngone TitleUI\n+1 quit"));

        Assert.Equal((0, ""), await game.EndAsync());
        Assert.Equal(ahead.PlayId, UserData.Unflat(File.ReadAllBytes(folder["UserData.bin"])).PlayId);
    }
}
