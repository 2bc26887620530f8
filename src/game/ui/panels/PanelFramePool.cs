namespace Lanternloft.UI;

/// <summary>The idle frames of the whole application. They are rented through a <see cref="PanelFrameLease"/>.</summary>
public sealed class PanelFramePool : IDisposable
{
    readonly SceneObject _park = new(nameof(PanelFramePool), GlobalStage.Get(), rect: true);
    readonly SceneObjectPool _pool;
    readonly BackKeyDispatcher _backKeyDispatcher;

    public PanelFramePool(DiContainer di, BackKeyDispatcher backKeyDispatcher) =>
        (_pool, _backKeyDispatcher) = (new(di, Address.PanelFrame, _park.Node), backKeyDispatcher);

    public void Prewarm() => _pool.Prewarm();

    public PanelFrame RentDeactivated(RectNode root)
    {
        if (root.IsDoomed) throw new OperationCanceledException("the panel root went away");

        PanelFrame frame = _pool.RentDeactivated(root).Get<PanelFrame>()!;
        frame.Reset(_backKeyDispatcher);
        frame.IsRented = true;
        return frame;
    }

    public void Return(PanelFrame frame)
    {
        if (frame.IsGone) return;

        frame.IsRented = false;
        frame.DisconnectBackKey();
        _pool.Return(frame.SceneObject);
    }

    public void Dispose() => _park.Destroy();
}

/// <summary>The frames that one user has rented below one root. Those it still holds at its end are destroyed.</summary>
public sealed class PanelFrameLease(PanelFramePool pool, RectNode root) : IDisposable
{
    readonly List<PanelFrame> _rented = [];

    public RectNode Root => root;

    public bool IsDisposed { get; private set; }

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<PanelFrame> Rented => _rented;

    public PanelFrame RentDeactivated()
    {
        if (IsDisposed) throw new ObjectDisposedException(nameof(PanelFrameLease));

        PanelFrame frame = pool.RentDeactivated(root);
        _rented.Add(frame);
        return frame;
    }

    public void Return(PanelFrame frame)
    {
        if (_rented.Remove(frame)) pool.Return(frame);
        else if (!IsDisposed) L.E($"not a frame this lease holds: {frame.SafeName()}");
    }

    public void Dispose()
    {
        // All are doomed before any panel hears of it, so that a flow which wakes now finds none of them standing.
        List<PanelFrame> frames = _rented.FindAll(frame => !frame.IsGone);
        IsDisposed = true;
        _rented.Clear();
        frames.ForEach(frame => frame.SceneObject.Destroy());
        foreach (PanelFrame frame in frames)
        {
            Needs.ReleaseHeld(frame.SceneObject);
            frame.Lower();
        }
    }
}
