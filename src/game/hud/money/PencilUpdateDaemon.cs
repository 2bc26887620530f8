using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.HUD;

/// <summary>Once a second, adds the pencils that are due and ends infinite ones that have run out.</summary>
public sealed class PencilUpdateDaemon : IDisposable
{
    readonly PencilState _pencilState;
    readonly DisplayValues _displayValues;
    readonly PencilUpdateFlag _updateFlag;
    bool _disposed;

    public PencilUpdateDaemon(PencilState pencilState, DisplayValues displayValues, PencilUpdateFlag updateFlag)
    {
        (_pencilState, _displayValues, _updateFlag) = (pencilState, displayValues, updateFlag);
        LoopAsync().Forget();
    }

    public void RefillStep()
    {
        if (_updateFlag.IsPaused) return;

        bool wasInfinite = _pencilState.IsInfinite();
        Pencil added = _pencilState.Update(Chrono.Now());
        if (wasInfinite && !_pencilState.IsInfinite()) _displayValues.SetPencilInfinite(false);
        if (!added.E0) _displayValues.PlusPencil(added);
    }

    public void Dispose() => _disposed = true;

    async Task LoopAsync()
    {
        while (!_disposed)
        {
            RefillStep();
            await Wait.Seconds(1);
        }
    }
}
