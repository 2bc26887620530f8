using System.Diagnostics;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

/// <summary>The real program in folders like those that players are given, or that a developer begins with.</summary>
public sealed class PackagedProgramTests : IDisposable
{
    const string Contents = "Lantern Loft.app/Contents";

    readonly TempFolder _folder = new();
    string _program = "";

    [Fact]
    public async Task An_app_for_macOS_finds_its_resources()
    {
        PutProgramInto($"{Contents}/MacOS");
        string settings = _folder.Write($"{Contents}/Resources/settings.json", "{");
        Directory.CreateSymbolicLink(_folder[$"{Contents}/Resources/baked"], Folders.Assets);

        Assert.Contains(settings, await RunAsync("--headless"));
        File.WriteAllText(settings, "{}");
        Assert.Equal("", await RunAsync("--headless", "--script", _folder.Write("walk", "expect \"Come in\"")));
        Assert.DoesNotContain("./play", await RunAsync("--help"));
    }

    [Fact]
    public async Task A_checkout_whose_first_bake_has_not_ended_is_told_of_play_in_one_sentence()
    {
        PutProgramInto("artifacts/bin/Lanternloft.Desktop/debug");
        _folder.Write("artifacts/baked/tables.bin", "");

        Assert.Equal("The art and the texts are not baked yet; run ./play first.", (await RunAsync("--headless")).Trim());
    }

    public void Dispose() => _folder.Dispose();

    void PutProgramInto(string folder)
    {
        string configuration = new DirectoryInfo(AppContext.BaseDirectory).Name;
        string built = Path.Combine(Checkout.Root, "artifacts/bin/Lanternloft.Desktop", configuration);
        Directory.CreateDirectory(_folder[folder]);
        foreach (string file in Directory.GetFiles(built))
            File.Copy(file, _folder[$"{folder}/{Path.GetFileName(file)}"]);
        _program = _folder[$"{folder}/Lanternloft.Desktop.dll"];
    }

    async Task<string> RunAsync(params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [_program, .. arguments])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using Process program = Process.Start(start)!;
        Task<string> output = program.StandardOutput.ReadToEndAsync();
        return await program.StandardError.ReadToEndAsync() + await output;
    }
}
