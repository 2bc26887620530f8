namespace Lanternloft.UI;

/// <summary>The live pointers, oldest first, and what has happened to them since the last commit.</summary>
sealed class PointerMgr
{
    readonly Stack<Pointer> _pool = [];
    readonly Dictionary<PointerId, PointerChange> _changes = [];

    public OrderedDictionary<PointerId, Pointer> Pointers { get; } = [];

    public Pointer Create(PointerSource source, Vector2 position)
    {
        Pointer pointer = _pool.TryPop(out Pointer? idle) ? idle : new Pointer();
        pointer.Reset(PointerSourceUtils.Issue(source), position);
        Pointers.Add(pointer.Id, pointer);
        Put(pointer, PointerChange.Added);
        return pointer;
    }

    /// <summary>Cancels a pointer, and lets it go on under a new id, pressed anew if it was pressing.</summary>
    public Pointer Reissue(Pointer old)
    {
        Put(old, PointerChange.Cancelled);
        Pointer pointer = Create(old.Id.Source(), old.Position);
        pointer.CopyPositions(old);
        pointer.Stylus = old.Stylus;
        pointer.Secondary = old.Secondary;
        pointer.MadeUp = old.MadeUp;
        pointer.IsReturned = true;
        if (old.Pressing) Put(pointer, PointerChange.Pressed);
        return pointer;
    }

    public void Destroy(Pointer pointer)
    {
        Pointers.Remove(pointer.Id);
        pointer.Reset(PointerId.Invalid, default);
        _pool.Push(pointer);
    }

    public void Put(Pointer pointer, PointerChange change) =>
        _changes[pointer.Id] = _changes.GetValueOrDefault(pointer.Id) | change;

    /// <summary>Notes a new position, if it is one.</summary>
    public void Move(Pointer pointer, Vector2 position)
    {
        if (position != pointer.Position) Put(pointer, PointerChange.Updated);
        pointer.NewPosition = position;
    }

    /// <summary>Moves all pointers to their new positions, and hands over the changes.</summary>
    public void Flush(List<(Pointer Pointer, PointerChange Change)> snapshot)
    {
        snapshot.Clear();
        foreach (Pointer pointer in Pointers.Values)
        {
            pointer.UpdatePosition();
            if (_changes.TryGetValue(pointer.Id, out PointerChange change)) snapshot.Add((pointer, change));
        }
        _changes.Clear();
    }
}
