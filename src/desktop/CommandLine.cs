using Lanternloft.App;
using Lanternloft.Text;

namespace Lanternloft.Desktop;

/// <summary>What the program was asked to do. Its own options may stand anywhere; all other words go to the command.</summary>
sealed record CommandLine
{
    static readonly (string Usage, string Summary)[] _playersOptions =
    [
        ("--size WIDTHxHEIGHT", "the window's size in pixels"),
        ("--language TAG", "plays this once in a language, such as de or pt-br"),
        ("--data FOLDER", "where saves and preferences are kept"),
    ];

    static readonly (string Usage, string Summary)[] _makersOptions =
    [
        ("--home", "goes straight into the home, without the title"),
        ("--populate STEPS", "starts a throw-away player further on, as in \"StoryAt 12; GoldAt 500\" (docs/state.md)"),
        ("--headless", "draws without a display"),
        ("--script FILE", "plays a walk: taps, waits and screenshots (docs/scripts.md)"),
        ("--slow-frames FILE", "notes there which frames of a headless script stall, and at which of its lines"),
        ("--translations TAGS", "notes in labels.txt which texts of a headless script do not fit in languages such as de,pt-br"),
        ("--tester", "starts a script as an approved test device"),
        ("--settings FILE", "the servers and keys to use, in place of the settings.json beside the program"),
    ];

    public Command Command { get; init; } = Command.All[0];
    public string[] Arguments { get; init; } = [];
    public bool WantsHelp { get; init; }
    public bool Headless { get; init; }
    public bool IsTester { get; init; }
    public LaunchRoute Route { get; init; } = LaunchRoute.Title;
    public Vector2? Size { get; init; }
    public Restart? Restart { get; init; }
    public string? PopulateSteps { get; init; }
    public string? ScriptFile { get; init; }
    public string? SlowFramesFile { get; init; }
    public Lang[] Translations { get; init; } = [];
    public string? DataFolder { get; init; }
    public Lang? Language { get; init; }
    public string? SettingsFile { get; init; }

    public bool IsUnattended => Headless || ScriptFile is not null;

    public static string Help => Folders.IsCheckout
        ? "Usage: ./play [COMMAND] [OPTION...]\n\n" + Table(
        [
            .. Command.All.Select(command => ($"{command.Name} {command.Arguments}", command.Summary)),
            ("server [--help]", "starts a server for the game to connect to (docs/content.md)"),
            ("", ""),
            .. _playersOptions,
            .. _makersOptions,
        ])
        : "Lantern Loft needs no options, but knows these:\n\n" + Table(_playersOptions);

    /// <exception cref="UsageException">An option or the command is wrong.</exception>
    public static CommandLine Parse(IEnumerable<string> arguments)
    {
        var line = new CommandLine();
        var words = new Queue<string>(arguments);
        while (words.TryDequeue(out string? word))
        {
            line = word switch
            {
                "--help" or "-h" => line with { WantsHelp = true },
                "--headless" => line with { Headless = true },
                "--home" => line with { Route = LaunchRoute.Home },
                "--tester" => line with { IsTester = true },
                "--size" => line with { Size = ParseSize(ValueOf(word)) },
                "--language" => line with { Language = ParseLanguage(ValueOf(word)) },
                "--populate" => line with { PopulateSteps = ValueOf(word) },
                Restart.Option => line with { Restart = Restart.Parse(ValueOf(word)) },
                "--script" => line with { ScriptFile = ValueOf(word) },
                "--slow-frames" => line with { SlowFramesFile = ValueOf(word) },
                "--translations" => line with { Translations = [.. ValueOf(word).Split(',').Select(ParseLanguage)] },
                "--data" => line with { DataFolder = ValueOf(word) },
                "--settings" => line with { SettingsFile = ValueOf(word) },
                _ => line with { Arguments = [.. line.Arguments, word] },
            };
        }
        if (line is { IsTester: true } and ({ ScriptFile: null } or { DataFolder: not null }))
            throw new UsageException("--tester needs a throw-away data folder, so it goes with --script and without --data.");
        if (line is { SlowFramesFile: not null, ScriptFile: null })
            throw new UsageException("--slow-frames is about the frames of a walk, so it goes with --script.");
        if (line is { PopulateSteps: not null, Restart: null } && Directory.Exists(line.DataFolder))
            throw new UsageException("--populate would write over the save in that folder, so --data must name a new one.");
        return line.WithCommand();

        string ValueOf(string option) => words.TryDequeue(out string? value) && value != ""
            ? value
            : throw new UsageException($"{option} needs a value; see --help.");
    }

    CommandLine WithCommand()
    {
        Command? named = Command.All.FirstOrDefault(command => command.Name == Arguments.FirstOrDefault());
        CommandLine line = named is null ? this : this with { Command = named, Arguments = Arguments[1..] };
        return line is { Command.Arguments: "", Arguments: [var stray, ..] }
            ? throw new UsageException($"'{stray}' is neither a command nor an option; see --help.")
            : line;
    }

    static string Table((string Usage, string Summary)[] rows)
    {
        int width = rows.Max(row => row.Usage.Length);
        return string.Join('\n', rows.Select(row => $"  {row.Usage.PadRight(width)}  {row.Summary}".TrimEnd()));
    }

    static Lang ParseLanguage(string tag) => LangUtils.FromTag(tag)
        ?? throw new UsageException($"'{tag}' is none of {string.Join(' ', LangUtils.Ordered.Select(lang => lang.Tag()))}.");

    static Vector2 ParseSize(string text) => text.Split('x') is [var width, var height] && Side(width) > 0 && Side(height) > 0
        ? new Vector2(Side(width), Side(height))
        : throw new UsageException(
            $"'{text}' is no window size; write it like 540x960, at most {GameWindow.LongestSide} a side.");

    static int Side(string text) => int.TryParse(text, out int pixels) && pixels <= GameWindow.LongestSide ? pixels : 0;
}
