using System.Diagnostics;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Trials;

/// <summary>
/// Kills a process that saves without pause, at random moments. The save it leaves must be complete, and no older than the
/// last write that it reported as finished.
/// </summary>
public sealed class KilledWriterTrial : ITrial
{
    const string WriterRole = "--write";
    const int Lanes = 3;
    const int MostWritesPerLife = 2000;   // a writer whose killer has died must end by itself
    const float LongestLifeMilliseconds = 6;

    int _killedMidWrite;

    public string Name => "killed-writer";

    public string Summary => "Kills a process while it saves. Arguments: [KILLS (300)].";

    public bool Run(string[] arguments, TextWriter report)
    {
        if (arguments is [WriterRole, var path, var first]) return KeepWriting(path, uint.Parse(first), report);

        int killsPerLane = (arguments is [var count] ? int.Parse(count) : 300) / Lanes;
        DirectoryInfo folder = Directory.CreateTempSubdirectory("lanternloft-killed-writer-");
        try
        {
            string?[] failures = new string?[Lanes];
            Parallel.For(0, Lanes, lane =>
                failures[lane] = KillMany(Path.Combine(folder.FullName, $"{lane}.bin"), killsPerLane, lane));

            report.WriteLine($"{killsPerLane * Lanes} kills, {_killedMidWrite} of them in the middle of a write.");
            foreach (string failure in failures.OfType<string>()) report.WriteLine(failure);
            return failures.All(failure => failure is null);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Saves are told apart by their timestamp, and differ in length so that a mix of two cannot pass.</summary>
    static byte[] SaveNumber(uint number)
    {
        var player = UserData.Newb(new GameDate(1));
        (player.PlayId, player.SaveTimestamp) = ((PlayId)number, new(number));
        for (int gift = 0; gift < number * 37 % 200; gift++) player.GiftUncoverReg.SetUncovered((GiftKey)gift);
        return player.Flat();
    }

    static bool KeepWriting(string path, uint first, TextWriter report)
    {
        for (uint number = first; number < first + MostWritesPerLife; number++)
        {
            if (!SafeIO.WriteWithBackup(SaveNumber(number), path, path + ".b")) return false;
            report.Write($"{number}\n");
        }
        return true;
    }

    /// <returns>What went wrong, if anything.</returns>
    string? KillMany(string path, int kills, int seed)
    {
        var rng = new Rng((ulong)seed);
        for (int kill = 0; kill < kills; kill++)
        {
            var life = TimeSpan.FromMilliseconds(rng.Float(0, LongestLifeMilliseconds));
            if (RunAndKill(path, firstNumber: kill * MostWritesPerLife, life) is not { } finished)
                return "The writer ended without a finished write.";

            if (File.Exists(path + ".b")) Interlocked.Increment(ref _killedMidWrite);
            if (new FileSaveSlot(path).Read()?.SaveTimestamp.Val is not { } found) return $"No save was left after {finished}.";
            if (found < finished) return $"Save {finished} was finished, but {found} was found.";
            if (!File.ReadAllBytes(path).AsSpan().SequenceEqual(SaveNumber(found))) return $"Save {found} is not complete.";
        }
        return null;
    }

    /// <param name="life">How long the writer lives after its first write.</param>
    /// <returns>The number of the last save that it reported.</returns>
    uint? RunAndKill(string path, int firstNumber, TimeSpan life)
    {
        ProcessStartInfo start = OwnProcess.Role(this, WriterRole, path, $"{firstNumber}");
        start.RedirectStandardOutput = true;
        using Process writer = Process.Start(start)!;
        string? first = writer.StandardOutput.ReadLine();
        for (long born = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(born) < life;) Thread.Yield();
        writer.Kill();
        writer.WaitForExit();

        // What follows the last line break was cut off by the kill.
        string[] lines = $"{first}\n{writer.StandardOutput.ReadToEnd()}".Split('\n');
        return uint.TryParse(lines[^2], out uint finished) ? finished : null;
    }
}
