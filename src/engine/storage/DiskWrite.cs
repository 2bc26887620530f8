namespace Lanternloft.Engine;

/// <summary>A write for a worker. It is done once, by the worker or by the first who cannot go on without it.</summary>
public sealed class DiskWrite<TOutcome>
{
    readonly Lazy<TOutcome> _outcome;

    /// <param name="after">An earlier write, which must not be overtaken.</param>
    public DiskWrite(Func<TOutcome> write, DiskWrite<TOutcome>? after = null) => _outcome = new(() =>
    {
        after?.Finish();
        return write();
    });

    DiskWrite(TOutcome outcome) => _outcome = new(outcome);

    public bool IsOver => _outcome.IsValueCreated;

    /// <summary>One that has nothing left to do.</summary>
    public static DiskWrite<TOutcome> Done(TOutcome outcome) => new(outcome);

    /// <summary>Hands it to a worker, for which quitting waits.</summary>
    public Task<TOutcome> BeginAsync()
    {
        SafeFile.OpenWrite open = SafeFile.BeginWrite();
        return Task.Run(() =>
        {
            using (open) return Finish();
        });
    }

    /// <summary>Waits for the disk, and does the write at once if the worker has yet to begin.</summary>
    public TOutcome Finish() => _outcome.Value;
}
