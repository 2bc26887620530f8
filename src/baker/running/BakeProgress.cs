using System.Collections.Concurrent;

namespace Lanternloft.Baker;

/// <summary>How far a bake has come. Any thread may read it.</summary>
sealed class BakeProgress
{
    readonly ConcurrentDictionary<BakeContext, bool> _running = [];
    int _whole, _done;

    public void Plan(IEnumerable<BakeJob> jobs) => _whole = jobs.Sum(WeightOf);

    public void Begin(BakeContext job) => _running[job] = true;

    public void End(BakeContext job) => _running.TryRemove(job, out _);

    public void CountDone(BakeJob job) => Interlocked.Add(ref _done, WeightOf(job));

    public override string ToString() => string.Join("; ",
        _running.Keys.Select(job => job.Status).OfType<string>().Prepend($"Baking: {100 * _done / Math.Max(_whole, 1)} %")) + ".";

    // A picture takes seconds, and a template or table next to nothing.
    static int WeightOf(BakeJob job) =>
        job.IsArt || job.Source.StartsWith(PhotoStep.Folder, StringComparison.Ordinal) ? 50 : 1;
}
