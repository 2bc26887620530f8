using System.Diagnostics;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

/// <summary>The script of the package for Linux that shows the game among the player's other programs.</summary>
public sealed class MenuEntryTests : IDisposable
{
    readonly TempFolder _folder = new();

    [Fact]
    public void The_menu_finds_the_game_whatever_its_folder_is_called()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only this package has the script.");
        string game = Directory.CreateDirectory(_folder["Games & $5 | 100%"]).FullName;
        File.Copy(Path.Combine(Checkout.Root, "scripts/package/add-to-menu"), Path.Combine(game, "add-to-menu"));
        File.WriteAllText(Path.Combine(game, "lanternloft.png"), "icon");

        var start = new ProcessStartInfo("sh", [Path.Combine(game, "add-to-menu")]);
        start.Environment["XDG_DATA_HOME"] = _folder.Path;
        using Process script = Process.Start(start)!;
        script.WaitForExit();

        string[] entry = File.ReadAllLines(_folder["applications/lanternloft.desktop"]);
        Assert.Contains($"""Exec="{_folder.Path}/Games & \\$5 | 100%%/lanternloft" """.TrimEnd(), entry);
        Assert.Contains($"Icon={game}/lanternloft.png", entry);
        Assert.True(File.Exists(_folder["icons/hicolor/256x256/apps/lanternloft.png"]));
    }

    public void Dispose() => _folder.Dispose();
}
