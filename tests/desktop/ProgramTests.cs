using System.Diagnostics;
using Lanternloft.Desktop;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

/// <summary>The real program, as a process of its own.</summary>
public sealed class ProgramTests : IDisposable
{
    readonly TempFolder _folder = new();

    [Fact]
    public async Task A_script_takes_pictures_without_a_display()
    {
        string script = _folder.Write("walk", $"""
            0 capture {_folder["a.png"]}
            +0.1 resize 1 1
            +0.1 capture {_folder["shots/b.png"]}
            """);

        Assert.Equal((0, ""), await RunAsync("--headless", "--size", "320x200", "--script", script));

        Assert.Equal(new Vector2(320, 200), PictureFile.Decode(File.ReadAllBytes(_folder["a.png"]))!.Size);
        Assert.Equal(Vector2.One, PictureFile.Decode(File.ReadAllBytes(_folder["shots/b.png"]))!.Size);
    }

    [Fact]
    public async Task A_logged_error_fails_a_scripted_run()
    {
        _folder.Write("preferences.json", "{");

        var (code, errors) = await RunAsync("--headless", "--data", _folder.Path, "--script", _folder.Write("walk", "0 quit"));

        Assert.Equal(1, code);
        Assert.Contains("damaged", errors);
    }

    [Fact]
    public async Task A_walk_goes_on_after_each_restart_with_the_same_player_and_fails_there_too()
    {
        string script = _folder.Write("walk", """
            restart
            expect 567
            restart
            expect 567
            patience 0.1
            see Nobody
            """);

        string[] arguments = ["--headless", "--home", "--populate", "TutorialDone true; GoldAt 567", "--script", script];
        using Process game = DesktopProgram.StartIn(_folder.Path, arguments);
        var (code, errors) = await game.EndAsync();

        Assert.Equal(1, code);
        Assert.StartsWith($"Error: {script}:6:", errors);
    }

    [Theory]
    [InlineData("--populate Nonsense --headless", "Nonsense")]
    [InlineData("--populate AllSkins --data .", "--data must name a new one")]
    [InlineData("galery", "'galery' is neither a command nor an option")]
    [InlineData("--size 540", "'540' is no window size")]
    [InlineData("--size 0x10", "'0x10' is no window size")]
    [InlineData("--data", "--data needs a value")]
    [InlineData("--tester", "--tester needs a throw-away data folder")]
    [InlineData("--tester --script walk --data mine", "--tester needs a throw-away data folder")]
    [InlineData("--script /no/such/walk", "/no/such/walk")]
    [InlineData("--slow-frames frames.txt", "it goes with --script")]
    [InlineData("gallery KitSheet --png --headless", "--png needs a folder")]
    [InlineData("gallery --png pictures KitSheet --headless", "--png needs a folder")]
    [InlineData("pictures tough --headless", "There is no track 'tough'")]
    [InlineData("pictures hard 532 --headless", "they run from 0 to 531")]
    public async Task A_wrong_command_line_gets_one_sentence(string line, string sentence)
    {
        var (code, errors) = await RunAsync(line.Split(' '));

        Assert.Equal(2, code);
        Assert.Contains(sentence, Assert.Single(errors.Split('\n')));
    }

    [Fact]
    public async Task A_place_where_nothing_can_be_written_gets_one_sentence()
    {
        string walk = _folder.Write("walk", "0 quit"), place = Path.Combine(walk, "place");
        foreach (string[] line in new string[][] { ["gallery", "KitSheet", "--png", place], ["--script", walk, "--slow-frames", place] })
        {
            var (code, errors) = await RunAsync(["--headless", .. line]);

            Assert.Equal(2, code);
            Assert.Contains(place, Assert.Single(errors.Split('\n')));
        }
    }

    [Fact]
    public async Task No_display_gets_one_sentence()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux can be without a display.");

        var end = await RunAsync("--data", _folder.Path);

        Assert.Equal((1, "No display was found; start the game on a desktop, or with --headless."), end);
    }

    [Fact]
    public async Task A_second_instance_is_turned_away_and_the_first_quits_in_order_on_a_signal()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no signals.");
        string script = _folder.Write("walk", $"0 capture {_folder["up.png"]}\n900000 quit");
        using Process first = DesktopProgram.Start("--headless", "--size", "8x8", "--data", _folder.Path, "--script", script);
        while (!File.Exists(_folder["up.png"]))
            Assert.False(first.WaitForExit(milliseconds: 20));

        var second = await RunAsync("--headless", "--data", _folder.Path, "--script", _folder.Write("stop", "0 quit"));
        Process.Start("sh", ["-c", $"kill -TERM {first.Id}"]).Dispose();

        Assert.Equal((0, ""), await first.EndAsync());
        Assert.Equal((1, $"The game is already running with the data folder '{_folder.Path}'; close it first."), second);
    }

    [Fact]
    public void A_tool_has_a_throw_away_folder_and_so_runs_beside_the_open_game()
    {
        using var game = PlayerFolders.For(CommandLine.Parse([]));
        using var tool = PlayerFolders.For(CommandLine.Parse(["pictures", "hard", "12"]));

        Assert.Equal((false, true), (game.IsThrowAway, tool.IsThrowAway));
    }

    public void Dispose() => _folder.Dispose();

    static async Task<(int Code, string Errors)> RunAsync(params string[] arguments)
    {
        using Process program = DesktopProgram.Start(arguments);
        return await program.EndAsync();
    }
}
