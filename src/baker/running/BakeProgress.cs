using System.Collections.Concurrent;

namespace Lanternloft.Baker;

/// <summary>How far a bake has come. Any thread may read it.</summary>
sealed class BakeProgress
{
    readonly ConcurrentDictionary<BakeContext, bool> _running = [];
    int _done;

    public int Jobs { get; set; }

    public void Begin(BakeContext job) => _running[job] = true;

    public void End(BakeContext job) => _running.TryRemove(job, out _);

    public void CountDone() => Interlocked.Increment(ref _done);

    public override string ToString() => string.Join("; ",
        _running.Keys.Select(job => job.Status).OfType<string>().Prepend($"Baking: {_done} of {Jobs} jobs are done")) + ".";
}
