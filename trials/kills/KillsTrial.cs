using System.Diagnostics;

namespace Lanternloft.Trials;

/// <summary>
/// Kills the real program in the middle of random play, over and over on the same data folder. Each new start is also the proof
/// that the kill before did no harm.
/// </summary>
public sealed class KillsTrial : ITrial
{
    const string DoomedRole = "--play";
    const string QuitByPlayer = "The game quit before this line.";
    const int KillsPerPlayer = 12;

    static readonly TimeSpan _patience = TimeSpan.FromMinutes(10);

    static readonly string[] _errorMarks = [$"{LogKind.Error}: ", $"{LogKind.Exception}: ", $"{LogKind.Assertion}: "];

    static readonly string[] _players =
    [
        "StoryAt 4; MissionRunning false; GoldAt 60; PencilAt 20",
        "StoryAt 14; Flag OtherlandOpen; Flag PencilStoreOpen; GoldAt 400; GemAt 30; PencilAt 20",
        "StoryAt 14; BeforeOrgelIntro; Flag OtherlandOpen; Flag PencilStoreOpen; GiftGiven 0; GemAt 20; GoldAt 300",
        "StoryAt 9; MissionRunning true; Furnished Normal; AllCollected; PencilAt 12; GoldAt 90",
        "StoryAt 12; Cleared Normal 200 false; AscensionGradePicked Normal G1; AscensionAt 1 3; RainbowPencilAt 9; GoldAt 200",
        "StoryAt 22; Furnished Normal; Cleared Hard 40 false; GiftGiven 1; OrgelOpen; GemAt 60; GoldAt 500; PencilAt 20",
    ];

    int _kills, _homes;

    public string Name => "kills";

    public string Summary => "Kills the real program in the middle of random play. Arguments: [KILLS (300)] [SEED (1)].";

    public bool Run(string[] arguments, TextWriter report)
    {
        if (arguments is [DoomedRole, .. var life]) return DoomedGame.Play(life);

        var (kills, seed) = TrialArguments.CountAndSeed(arguments, usualCount: 300);
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-kills-");
        int players = (kills + KillsPerPlayer - 1) / KillsPerPlayer;
        bool isPassed = true;
        var lanes = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.For(0, players, lanes, index =>
        {
            int share = Math.Min(KillsPerPlayer, kills - index * KillsPerPlayer);
            if (KillMany(folder.CreateSubdirectory($"{index}").FullName, seed * 1000 + (ulong)index, share) is not { } fault) return;

            isPassed = false;
            lock (report) report.WriteLine(fault);
        });

        report.WriteLine($"{_kills} kills of {players} players, who reached their home {_homes} times.");
        if (isPassed) folder.Delete(recursive: true);
        else report.WriteLine($"What they left is in {folder.FullName}.");
        return isPassed;
    }

    /// <returns>What went wrong, if anything.</returns>
    string? KillMany(string folder, ulong seed, int kills)
    {
        string steps = _players[seed % (ulong)_players.Length];
        var audit = new Audit(folder);
        for (int life = 0; life <= kills; life++)
        {
            bool isLast = life == kills;
            string[] populate = life == 0 ? ["--populate", steps] : [];
            string? fault = RunLife([folder, $"{seed}", $"{life}", isLast ? DoomedGame.Spared : "", .. populate]);
            fault ??= audit.FindFault(life);
            bool hasReachedHome = Ledger.HasReachedHome(folder, life);
            if (isLast && !hasReachedHome) fault ??= "It did not reach its home.";
            if (fault is not null) return $"Life {life} of player {seed} ({steps}): {fault}";

            if (hasReachedHome) Interlocked.Increment(ref _homes);
        }
        return null;
    }

    /// <returns>An error that the game logged, or another wrong end.</returns>
    string? RunLife(string[] life)
    {
        ProcessStartInfo start = OwnProcess.Role(this, [DoomedRole, .. life]);
        (start.RedirectStandardError, start.WorkingDirectory) = (true, life[0]);
        using Process game = Process.Start(start)!;
        using var patience = new CancellationTokenSource(_patience);
        using var end = patience.Token.Register(game.Kill);
        string log = game.StandardError.ReadToEnd().Trim();
        game.WaitForExit();
        if (patience.IsCancellationRequested) return $"It was not over after {_patience}. {log}";

        if (game.ExitCode == OwnProcess.KilledCode) Interlocked.Increment(ref _kills);
        if (log.EndsWith(QuitByPlayer)) return null;
        if (_errorMarks.Any(log.Contains)) return log;
        return game.ExitCode == 0 || game.ExitCode == OwnProcess.KilledCode ? null : $"It ended with {game.ExitCode}. {log}";
    }
}
