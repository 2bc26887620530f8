using Lanternloft.Ads;
using Lanternloft.Nonogram;

namespace Lanternloft.Features;

/// <summary>Stops the play's clock while an ad or the store's sheet covers the board.</summary>
public sealed partial class AdTimerPause : Component
{
    [Inject] NonogramContext _ctx;
    [Inject] AdService _ads;
    [Inject] PurchaseFlow _purchases;

    protected override void OnEnable()
    {
        _ads.Player.OnBeginPlay += Pause;
        _ads.Player.OnHidden += Resume;
        _purchases.Covered += SetCovered;
    }

    protected override void OnDisable()
    {
        _ads.Player.OnBeginPlay -= Pause;
        _ads.Player.OnHidden -= Resume;
        _purchases.Covered -= SetCovered;
    }

    void Pause() => SetCovered(true);

    void Resume() => SetCovered(false);

    void SetCovered(bool isCovered) => _ctx.Timer.SetAdState(onScreen: isCovered);
}
