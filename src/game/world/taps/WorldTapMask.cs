namespace Lanternloft.World;

/// <summary>The engine's <see cref="Layers"/>, as a set.</summary>
[Flags]
public enum LayerBits
{
    None = 0,
    Default = 1 << Layers.Default,
    UI = 1 << Layers.UI,
    Background = 1 << Layers.Background,
    ChoreItem = 1 << Layers.ChoreItem,
    CatActor = 1 << Layers.CatActor,
    WorldCanvas = 1 << Layers.WorldCanvas,
    WorldTouchable = 1 << Layers.WorldTouchable,
    EditorOverlay = 1 << Layers.EditorOverlay,
    Letterbox = 1 << Layers.Letterbox,
    AllInteractable = Layers.InteractableMask,
}

/// <summary>Which things of the world can be tapped: those on the layers that no hold keeps out.</summary>
public sealed class WorldTapMask : IDisposable
{
    readonly BitCounter _keptOut = new();
    LayerBits _open = LayerBits.AllInteractable;

    public bool IsClosed => _open == LayerBits.None;

    /// <summary>The open layers that are tapped through colliders.</summary>
    public LayerBits WorldMask => _open & ~(LayerBits.UI | LayerBits.WorldCanvas);

    public static LayerBits KeptOut(LayerBits allowed) => LayerBits.AllInteractable & ~allowed;

    public Hold Narrowed(LayerBits allowed) => new(this, allowed);

    public Hold Closed() => Narrowed(LayerBits.None);

    public bool Contains(int layerIndex) => ((int)_open >> layerIndex & 1) != 0;

    public void Dispose()
    {
        if (_keptOut.Held != 0) Trace.Event(TraceEvent.Flag, nameof(WorldTapMask), 0);
    }

    void Refresh()
    {
        var keptOut = (LayerBits)_keptOut.Held;
        LayerBits before = _open;
        _open = LayerBits.AllInteractable & ~keptOut;
        if (_open == before || !Trace.Recording) return;

        if (keptOut == LayerBits.None) Trace.Event(TraceEvent.Flag, nameof(WorldTapMask), 0);
        else Trace.Event(TraceEvent.Flag, $"{nameof(WorldTapMask)}: {keptOut}", 1);
    }

    /// <summary>Keeps all but the allowed layers out until it is disposed.</summary>
    public sealed class Hold : IDisposable
    {
        readonly WorldTapMask _mask;
        readonly uint _bits;
        bool _released;

        internal Hold(WorldTapMask mask, LayerBits allowed)
        {
            (_mask, _bits) = (mask, (uint)KeptOut(allowed));
            mask._keptOut.Set(_bits);
            mask.Refresh();
        }

        public void Dispose()
        {
            if (_released.ToTrue() && _mask._keptOut.Unset(_bits)) _mask.Refresh();
        }
    }
}

/// <summary>Keeps all taps from the world as long as its object is shown.</summary>
public sealed partial class WorldTapLockBhv : Component
{
    [Inject] WorldTapMask _tapMask;

    WorldTapMask.Hold? _closed;

    protected override void OnEnable() => _closed = _tapMask.Closed();

    protected override void OnDisable() => _closed?.Dispose();
}
