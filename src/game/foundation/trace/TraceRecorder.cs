namespace Lanternloft.Foundation;

/// <summary>One recording, from start to stop: fills a batch and hands it to the sink when it is old or half full.</summary>
sealed class TraceRecorder
{
    const double BatchSeconds = 30;

    // Both outlast a recording: batches are numbered through the whole process.
    static int _seq;
    static TraceBatch? _spare;

    readonly ITraceSink _sink;
    readonly IReadOnlyDictionary<(Topic, string), TraceValue> _state;
    readonly int _thread = Environment.CurrentManagedThreadId;
    readonly Lock _logLock = new();   // log lines come from any thread, also while the batch is swapped
    volatile int _published = Clocks.Frame;   // the frame as other threads see it
    int _offThread;
    bool _resumed;
    bool _isDiscarded;

    /// <param name="state">The live map of the last values, with which every batch begins.</param>
    public TraceRecorder(ITraceSink sink, IReadOnlyDictionary<(Topic, string), TraceValue> state)
    {
        (_sink, _state) = (sink, state);
        Batch = OpenBatch();
    }

    public TraceBatch Batch { get; private set; }

    public WorkMeter Work { get; } = new();

    bool IsOwnThread => Environment.CurrentManagedThreadId == _thread;

    public static void Recycle(TraceBatch batch)
    {
        batch.Clear();
        Interlocked.Exchange(ref _spare, batch);
    }

    /// <summary>Whether the calling thread may report. A refusal is counted.</summary>
    public bool Admits()
    {
        if (!IsOwnThread) Interlocked.Increment(ref _offThread);
        return IsOwnThread;
    }

    public void Event(TraceEvent kind, string? text, double? num)
    {
        _resumed |= kind == TraceEvent.Resume;
        Batch.Events.Add(new(Clocks.Frame, kind, text, num));
    }

    public void Log(string message, string? stack, LogKind kind)
    {
        lock (_logLock)
        {
            if (!_isDiscarded) Batch.AddLog(IsOwnThread ? Clocks.Frame : _published, kind, message, stack);
        }
    }

    public void EndFrame()
    {
        var (frame, now) = (Clocks.Frame, Clocks.UnscaledNow);
        if (Batch.Empty) (Batch.T0, Batch.Utc0) = (now, Chrono.SystemUtcNow().AddSeconds(now - Clocks.RealNow));

        Batch.Frames.Add(new(frame, now, Clocks.UnscaledStep * 1000, _resumed.ToFalse(), Work.Take()));
        for (int i = 0; i < RawInput.Touches.Count; i++)
        {
            TouchPoint touch = RawInput.Touches[i];
            Batch.Touches.Add(new(frame, (uint)touch.Id, (byte)touch.Phase, touch.Position));
        }

        if (now - Batch.T0 >= BatchSeconds || Batch.HalfFull) Seal(now: false);
        _published = frame + 1;
    }

    public void Seal(bool now)
    {
        if (Batch.Empty) return;

        TraceBatch finished = Batch;
        finished.OffThread = Interlocked.Exchange(ref _offThread, 0);
        _seq++;
        lock (_logLock) Batch = OpenBatch();
        _sink.Sealed(finished, now);
    }

    public void Discard()
    {
        lock (_logLock) _isDiscarded = true;
        Recycle(Batch);
    }

    TraceBatch OpenBatch()
    {
        TraceBatch batch = Interlocked.Exchange(ref _spare, null) ?? new();
        batch.Open(_seq, _state);
        return batch;
    }
}
