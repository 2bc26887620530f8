namespace Lanternloft.Foundation;

/// <summary>What a recorded event is about. Trace files hold these numbers, so new kinds go at the end.</summary>
public enum TraceEvent : byte
{
    Click, ClickDropped, ClickUnheard, PanelOpen, PanelClose, Dialog,
    Pause, FocusLost, Focus, Resume, Quit, LowMemory,
    BackKey, WorldTap,
    Dizir, DizirDone, DizirDeclined, DizirFailed, RelayOp, Telemetry, Relaunch, Mark, Watch, Phase,
    Save, SaveUnlanded, Upload, PrefsSave, Transaction,
    Veil, Unveil, Flag, CameraOwner, HomeEnter, HomeExit,
    SlowSpawn, SlowLoadSync, SlowLoad,
    Audio, Purchase, Hud, Readout, Ad, Shot,
}
