using Lanternloft.Ads;

namespace Lanternloft.Nonogram;

/// <summary>Stops the play's clock while an ad covers the board.</summary>
public sealed partial class AdTimerPause : Component
{
    // Neither is there in the gallery.
    [Inject] NonogramContext? _ctx;
    [Inject] AdService? _ads;

    protected override void OnEnable()
    {
        _ads?.Player.OnBeginPlay += Pause;
        _ads?.Player.OnHidden += Resume;
    }

    protected override void OnDisable()
    {
        _ads?.Player.OnBeginPlay -= Pause;
        _ads?.Player.OnHidden -= Resume;
    }

    void Pause() => _ctx?.Timer.SetAdState(onScreen: true);

    void Resume() => _ctx?.Timer.SetAdState(onScreen: false);
}
