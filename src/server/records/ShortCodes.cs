using System.Security.Cryptography;

namespace Lanternloft.Server;

/// <summary>
/// Five-digit codes that stand for something for a short while, one for each owner. They are easy to guess, so
/// wrong guesses are limited for each sender and for all together. They live in memory: a restart voids them.
/// </summary>
sealed class ShortCodes<T>(TimeSpan life, TimeProvider time) where T : class
{
    public const int MostMissesPerSender = 10, MostMisses = 60;

    const int CodeCount = 100_000, MostAlive = 500;

    readonly Lock _lock = new();
    readonly List<(uint Code, long Owner, T Value, long IssuedAt)> _alive = [];
    readonly List<(string Sender, long At)> _misses = [];

    public bool ServeOnce { get; init; } = true;

    /// <returns>Null while so many are alive that guessing would pay.</returns>
    public uint? Issue(long owner, T value)
    {
        lock (_lock)
        {
            _alive.RemoveAll(entry => entry.Owner == owner || IsOver(entry.IssuedAt));
            if (_alive.Count == MostAlive) return null;

            uint code;
            do code = (uint)RandomNumberGenerator.GetInt32(CodeCount);
            while (_alive.Exists(entry => entry.Code == code));

            _alive.Add((code, owner, value, time.GetTimestamp()));
            return code;
        }
    }

    /// <param name="value">Null when the code stands for nothing.</param>
    /// <returns>False when the sender must wait; the code was then not looked at.</returns>
    public bool TryRedeem(uint code, string sender, out T? value)
    {
        lock (_lock)
        {
            value = null;
            _alive.RemoveAll(entry => IsOver(entry.IssuedAt));
            _misses.RemoveAll(miss => IsOver(miss.At));
            if (_misses.Count >= MostMisses || _misses.Count(miss => miss.Sender == sender) >= MostMissesPerSender) return false;

            value = _alive.Find(entry => entry.Code == code).Value;
            if (value is null) _misses.Add((sender, time.GetTimestamp()));
            else if (ServeOnce) _alive.RemoveAll(entry => entry.Code == code);
            return true;
        }
    }

    bool IsOver(long since) => time.GetElapsedTime(since) >= life;
}
