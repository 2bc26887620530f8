/*
 * Plays the real game headless in a throwaway data folder, with a ScreenPlayer driving it through
 * the host's input script. Run parses the arguments and owns the folder and the diary, while Play
 * wires the player, host and clock together. The verdict comes from the diary once Play has
 * returned.
 */
using System.Globalization;
using Lanternloft.App;
using Lanternloft.Desktop;
using Lanternloft.Devtools;
using Lanternloft.Text;

namespace Lanternloft.Trials;

/// <summary>Has a <see cref="ScreenPlayer"/> play the real game from an empty folder to the last cat's letter.</summary>
public sealed class WholeTrial : ITrial
{
    public string Name => "whole";

    public string Summary => "plays the real game by what is on the screen. Arguments: [MINUTES or all] [SEED (1)] [POPULATOR STEPS]";

    public bool Run(string[] arguments, TextWriter report)
    {
        // Only a whole play has to have seen everything.
        double? minutes = arguments is [not "all" and var length, ..] ? double.Parse(length, CultureInfo.InvariantCulture) : null;
        // Arguments go by position: "30 7" gives 30 minutes and seed 7, while "30" alone leaves
        // seed 1.
        ulong seed = arguments is [_, var number, ..] ? ulong.Parse(number, CultureInfo.InvariantCulture) : 1;
        string? steps = arguments.ElementAtOrDefault(2);
        string pictures = Directory.CreateDirectory(Path.Combine(Checkout.Root, "artifacts", "whole")).FullName;
        DirectoryInfo data = Directory.CreateTempSubdirectory("lanternloft-whole-");
        using var diary = new Diary(report, pictures, minutes, seed);
        try
        {
            Play(data.FullName, new WalkClock(), diary, seed, steps);
        }
        finally
        {
            // Runs even when Play throws; the pictures survive because they lie outside this
            // folder.
            data.Delete(recursive: true);
        }

        return diary.IsClean;
    }

    static void Play(string data, WalkClock clock, Diary diary, ulong seed, string? steps)
    {
        var player = new ScreenPlayer(clock, diary, seed);
        // Player and host must share one clock, and the launch stub reports success without
        // opening a browser.
        var options = new HostOptions
        {
            Headless = true,
            DataFolder = data,
            WindowSize = new(540, 960),
            Time = clock,
            WebPages = new SystemBrowser(launch: _ => true),
            Script = InputScript.Parse("play", "whole", new ScriptWord("play", _ => player.PlayAsync)),
        };
        EngineHost.Run(options, loaded: () =>
        {
            DeviceServices.Start(notes: null);
            LangPack.Init();
            // Populating comes before the boot is started, which is not awaited here.
            if (steps is not null) GameCommand.Populate(steps);
            GameBoot.StartAsync(env: null, LaunchRoute.Title).Forget();
        });
    }
}
