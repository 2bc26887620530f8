using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Walks;

/// <summary>
/// Plays the walks of this folder through the real program, side by side. The variable WALKS may name some of them.
/// </summary>
public sealed class WalkTests
{
    const string CommandMark = "#!";

    // Each game takes up to a gigabyte.
    const int MostAtOnce = 4;

    static readonly string _folder = FolderOfThisFile();
    static readonly SemaphoreSlim _seats = new(Math.Clamp(Environment.ProcessorCount / 2, 1, MostAtOnce));

    // The rows of a theory run in turn, so the first of them starts all.
    static readonly Lazy<Dictionary<string, Task<(int, string)>>> _plays =
        new(() => Chosen().ToDictionary(name => name, PlayAsync));

    public static TheoryData<string> Names => [.. Chosen()];

    [Theory]
    [MemberData(nameof(Names))]
    public async Task A_walk_reaches_its_end_without_an_error(string name)
    {
        var (code, errors) = await _plays.Value[name];

        Assert.True(code == 0, $"{errors}\nThe pictures are in {PicturesOf(name)}.");
    }

    static IEnumerable<string> Chosen() => Environment.GetEnvironmentVariable("WALKS") is [_, ..] names
        ? names.Split(' ')
        : Directory.GetFiles(_folder, "*.txt").Concat(Directory.GetDirectories(_folder))
            .Select(path => Path.GetFileNameWithoutExtension(path)).Order();

    static async Task<(int, string)> PlayAsync(string name)
    {
        string walk = Path.Combine(_folder, name), pictures = PicturesOf(name);
        if (Directory.Exists(pictures)) Directory.Delete(pictures, recursive: true);
        Directory.CreateDirectory(pictures);

        await _seats.WaitAsync();
        try
        {
            return await (Directory.Exists(walk) ? PlayMachinesAsync(walk, pictures) : PlayScriptAsync(walk + ".txt", pictures));
        }
        finally
        {
            _seats.Release();
        }
    }

    // The scripts of a folder, named like "1-laptop.txt", take turns. Each machine keeps its data, and all share a server.
    static async Task<(int, string)> PlayMachinesAsync(string walk, string pictures)
    {
        using var machines = new TempFolder();
        using var server = new TestServer();
        using var owner = new ServerOwner(server, pictures);
        string settings = machines.Write("settings.json", $$"""
            {
              "accountServer": "{{server.Settings.AccountServer}}",
              "referralServer": "{{server.Settings.ReferralServer}}",
              "testerServer": "{{server.Settings.TesterServer}}",
              "testerPublicKey": "{{server.Settings.TesterPublicKey}}",
              "testHub": "{{server.Settings.TestHub}}"
            }
            """);
        foreach (string script in Directory.GetFiles(walk).Order())
        {
            string data = machines[Path.GetFileNameWithoutExtension(script).Split('-')[1]];
            var (code, errors) = await PlayScriptAsync(script, pictures, "--data", data, "--settings", settings);
            if (code != 0) return (code, errors);
        }
        return (0, "");
    }

    static async Task<(int, string)> PlayScriptAsync(string script, string pictures, params string[] options)
    {
        string commandLine = File.ReadLines(script).FirstOrDefault(line => line.StartsWith(CommandMark)) ?? CommandMark;
        string[] command =
            [.. Regex.Matches(commandLine[CommandMark.Length..], "\".*?\"|[^ ]+").Select(word => word.Value.Trim('"'))];

        string[] arguments = ["--size", "540x960", .. command, .. options, "--headless", "--script", script];
        using Process game = DesktopProgram.StartIn(pictures, arguments);
        return await game.EndAsync();
    }

    static string PicturesOf(string name) => Path.GetFullPath(Path.Combine(_folder, "..", "..", "artifacts", "walks", name));

    static string FolderOfThisFile([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;
}
