namespace Lanternloft.UI;

/// <summary>The host of full screens. While it has any, nothing interrupts the player.</summary>
public sealed class ActivityManager(
    PanelFramePool frames, UICanvas ui, DiContainer di, Instantiator instantiator, Spinner spinner, InterruptionBarrier barrier)
    : PanelHost(frames, ui.ActivityRoot, _config, di, instantiator, spinner, barrier)
{
    static readonly PanelConfig _config =
        new(PanelFrame.InheritSorting, ExitOnBackKey: false, PanelBackdropMode.None, BackdropTapAsBackKey: false);
}
