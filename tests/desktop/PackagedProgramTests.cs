using System.Diagnostics;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Desktop;

/// <summary>The real program in folders like those that players are given.</summary>
public sealed class PackagedProgramTests : IDisposable
{
    const string Contents = "Lantern Loft.app/Contents";

    readonly TempFolder _folder = new();

    [Fact]
    public async Task An_app_for_macOS_finds_its_resources()
    {
        string built = Path.Combine(Checkout.Root, "artifacts/bin/Lanternloft.Desktop/release");
        Directory.CreateDirectory(_folder[$"{Contents}/MacOS"]);
        foreach (string file in Directory.GetFiles(built))
            File.Copy(file, _folder[$"{Contents}/MacOS/{Path.GetFileName(file)}"]);
        string settings = _folder.Write($"{Contents}/Resources/settings.json", "{");
        Directory.CreateSymbolicLink(_folder[$"{Contents}/Resources/baked"], Folders.Assets);

        Assert.Contains(settings, await RunAsync("--headless"));
        File.WriteAllText(settings, "{}");
        Assert.Equal("", await RunAsync("--headless", "--script", _folder.Write("walk", "expect \"Come in\"")));
        Assert.DoesNotContain("./play", await RunAsync("--help"));
    }

    public void Dispose() => _folder.Dispose();

    async Task<string> RunAsync(params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [_folder[$"{Contents}/MacOS/Lanternloft.Desktop.dll"], .. arguments])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using Process program = Process.Start(start)!;
        Task<string> output = program.StandardOutput.ReadToEndAsync();
        return await program.StandardError.ReadToEndAsync() + await output;
    }
}
