using Lanternloft.GameRules;
using Lanternloft.HUD;

namespace Lanternloft.Nonogram;

/// <summary>The counters over a result: gold while it flies, and the pencils that the next level asks for.</summary>
public sealed class NonogramResultReadouts : Component
{
    MoneyReadouts _gold, _pencil;
    IDisposable? _declared;

    public void ShowGold() => Declare(MoneyReadouts.Gold, _pencil);

    public void HideGold() => Declare(MoneyReadouts.None, _pencil);

    public void SetPencil(CurrencyType? currency) => Declare(_gold, currency?.Readout() ?? MoneyReadouts.None);

    protected override void OnEnable() => Declare(_gold, _pencil);

    protected override void OnDisable()
    {
        _gold = _pencil = MoneyReadouts.None;
        _declared?.Dispose();
        _declared = null;
    }

    void Declare(MoneyReadouts gold, MoneyReadouts pencil)
    {
        // Gold may land after the panel has gone back to its pool.
        if (!IsActive) return;

        (_gold, _pencil) = (gold, pencil);
        var view = pencil == MoneyReadouts.None ? PencilWidgetViewMode.Full : PencilWidgetViewMode.Brief;

        // The old declaration goes only when the new one is in force, so that no counter blinks.
        using IDisposable? old = _declared;
        _declared = Hud.DeclareOn(this, new PanelHud(HomeGroups.None, gold | pencil, MoneyBarLayout.Corners, view));
    }
}
