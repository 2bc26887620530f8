using System.Text.RegularExpressions;

namespace Lanternloft.Devtools;

/// <summary>Decides which errors are worth a picture of the screen: the first of their kind, and not too many.</summary>
public sealed partial class ErrorShots
{
    const int MostShots = 50;
    const double LeastSecondsBetween = 5;

    readonly HashSet<string> _sites = [];   // also the lock
    double _last = double.NegativeInfinity;
    int _taken;
    int _asked;

    /// <summary>Listens to the log. Any thread may call this.</summary>
    /// <param name="now">In seconds.</param>
    public void Log(string message, string stack, LogKind type, double now)
    {
        if (!type.IsFault) return;

        lock (_sites)
        {
            if (_taken == MostShots || now - _last < LeastSecondsBetween || !_sites.Add(Site(message, stack))) return;

            _last = now;
            _taken++;
        }
        Volatile.Write(ref _asked, 1);
    }

    /// <summary>Whether a picture has been asked for since the last call.</summary>
    public bool Take() => Interlocked.Exchange(ref _asked, 0) == 1;

    /// <summary>What an error has in common with others of its kind: its words without numbers, and where it happened.</summary>
    static string Site(string message, string stack) => $"{Digits().Replace(message, "#")}\n{stack.Split('\n')[0]}";

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();
}
