namespace Lanternloft.Downloads;

/// <summary>The files of one sync. Those that the game has asked for go first; otherwise they keep their order.</summary>
sealed class SyncQueue
{
    readonly List<ContentFile> _wanted = [];
    readonly List<ContentFile> _rest = [];
    readonly HashSet<ulong> _held = [];

    public TaskCompletionSource Done { get; } = new();

    /// <summary>How many files are being fetched, checked or unpacked.</summary>
    public int Running { get; set; }

    public bool Pending => _wanted.Count + _rest.Count > 0;

    /// <summary>Whether the file waits or is being worked on. Nobody else may touch it on disk then.</summary>
    public bool Holds(ulong hash) => _held.Contains(hash);

    /// <summary>Holds the file until <see cref="Finish"/>, unless it is held already.</summary>
    public bool TryClaim(ContentFile file) => _held.Add(file.Hash);

    public void Finish(ContentFile file) => _held.Remove(file.Hash);

    public void Add(ContentFile file, bool wanted)
    {
        if (TryClaim(file)) (wanted ? _wanted : _rest).Add(file);
        else if (wanted) Want(file);
    }

    public void Want(ContentFile file)
    {
        if (_rest.Remove(file)) _wanted.Add(file);
    }

    public bool TryTake(out ContentFile file)
    {
        List<ContentFile> line = _wanted is [] ? _rest : _wanted;
        file = line.FirstOrDefault();
        return line.Remove(file);
    }
}
