namespace Lanternloft.UI;

/// <summary>
/// A flag that is on while anybody holds it. A child count holds its parent as long as it is held itself, so disposing the
/// child frees the parent of whatever was forgotten.
/// </summary>
public sealed class HoldCount : IDisposable
{
    readonly string? _name;
    readonly HoldCount? _parent;
    readonly List<Hold> _holds = [];
    Hold? _parentHold;
    bool _disposed;

    /// <param name="name">What the trace calls the flag.</param>
    public HoldCount(string name) => _name = name;

    public HoldCount(HoldCount parent)
    {
        _parent = parent;
        parent.Changed += RaiseChanged;
    }

    /// <summary>Raised when <see cref="Any"/> changes, except by disposing the root.</summary>
    public event Action? Changed;

    /// <summary>A child answers for its whole family.</summary>
    public bool Any => _parent?.Any ?? _holds.Count > 0;

    /// <summary>A disposed count hands out holds that do nothing.</summary>
    public Hold Take()
    {
        var hold = new Hold(this);
        if (_disposed) return hold;

        _holds.Add(hold);
        if (_holds.Count > 1) return hold;

        if (_parent is null) Announce(isHeld: true);
        else _parentHold = _parent.Take();

        // A listener may have disposed this count before it had the parent's hold in hand.
        if (_disposed) _parentHold?.Dispose();
        return hold;
    }

    public void Dispose()
    {
        if (!_disposed.ToTrue()) return;

        _parent?.Changed -= RaiseChanged;
        if (_parent is null && Any) Record(isHeld: false);
        _holds.Clear();
        _parentHold?.Dispose();
    }

    public override string ToString() => _holds is [] ? "none" : string.Join('\n', _holds);

    internal void Release(Hold hold)
    {
        if (!_holds.Remove(hold) || _holds.Count > 0) return;

        if (_parent is null) Announce(isHeld: false);
        else _parentHold?.Dispose();
    }

    void Announce(bool isHeld)
    {
        Record(isHeld);
        RaiseChanged();
    }

    void Record(bool isHeld) => Trace.Event(TraceEvent.Flag, _name, isHeld ? 1 : 0);

    void RaiseChanged() => Changed.InvokeEach();
}
