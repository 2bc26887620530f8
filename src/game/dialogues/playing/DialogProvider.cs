using Lanternloft.UI;

namespace Lanternloft.Dialogues;

/// <summary>Keeps the two dialogue panels, each in a frame of its own. A panel is made when a scene first shows it.</summary>
public sealed class DialogProvider : IDeferredOwner<DialogPanelBase>, IDisposable
{
    readonly PanelFrameLease _frames;
    readonly Dialog _simple, _zoom;
    Dialog? _current;

    public DialogProvider(UICanvas ui, PanelFramePool pool, DiContainer di)
    {
        _frames = new(pool, ui.DialogRoot);
        (_simple, _zoom) = (Rent(Address.DialogSimple, di), Rent(Address.DialogZoom, di));
    }

    /// <summary>Raises the panel's frame, which blocks all taps until <see cref="Unblock"/>.</summary>
    public PanelFrame Raise(Address address, int sortingOrder)
    {
        _current = Of(address);
        Prewarm(address);
        _current.Frame.ShowBackdrop(PanelBackdropMode.Block, tapAsBackKey: false);
        _current.Frame.Raise(sortingOrder);
        return _current.Frame;
    }

    public void Unblock()
    {
        if (_current?.Frame is { IsGone: false } frame) frame.HideBackdrop();
    }

    public void Lower()
    {
        Unblock();
        if (_current?.Frame is { IsGone: false } frame) frame.Lower();
        _current = null;
    }

    public void Prewarm(Address address)
    {
        Of(address).Instance.Prewarm();
        if (address == Address.DialogZoom) SfxPlayer.Preload(Cue.DialogZoom.Sounds.All);
    }

    public Task<DialogPanelBase> RaiseAsync(Address address, CancellationToken ct = default) =>
        Of(address).Instance.RaiseAsync(ct);

    public static Task HideAsync(DialogPanelBase panel) => panel.IsGOActiveSelf() ? panel.HideAsync() : Task.CompletedTask;

    public void Dispose()
    {
        Lower();
        _simple.Instance.Destroy();
        _zoom.Instance.Destroy();
        _frames.Dispose();
    }

    void IDeferredOwner<DialogPanelBase>.OnRaised(DialogPanelBase panel)
    {
        PanelFrame.Of(panel.Node)!.Adopt(panel.SceneObject);
        panel.Cleanup();
    }

    Dialog Of(Address address) => address switch
    {
        Address.DialogSimple => _simple,
        Address.DialogZoom => _zoom,
        _ => throw new ArgumentOutOfRangeException(nameof(address), address, "not a dialog"),
    };

    Dialog Rent(Address address, DiContainer di)
    {
        PanelFrame frame = _frames.RentDeactivated();
        frame.ConnectBackKey(exitOnBackKey: false);
        return new(frame, new(address, frame.Node, this, di));
    }

    sealed record Dialog(PanelFrame Frame, DeferredInstance<DialogPanelBase> Instance);
}
