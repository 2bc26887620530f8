using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.App;

/// <summary>Writes the player to disk at the end of each frame in which they changed, at once when urged, and on pause.</summary>
// TODO: leave this to the save governor once it exists. It must still have written when SaveFlag.Urge returns.
public sealed class SaveKeeper : ITickable, IDisposable
{
    const double RetrySeconds = 10;

    readonly FileSaveSlot _slot;
    readonly UserData _player;
    readonly SaveFlag _flag;
    double _retryAt;

    public SaveKeeper(FileSaveSlot slot, UserData player, SaveFlag flag)
    {
        (_slot, _player, _flag) = (slot, player, flag);
        flag.Urged += Save;
        AppEvents.Pause += SaveOnPause;
    }

    public void Tick()
    {
        if (_flag.IsDirty && Clocks.RealNow >= _retryAt) Save();
    }

    public void Dispose()
    {
        _flag.Urged -= Save;
        AppEvents.Pause -= SaveOnPause;
    }

    // Quitting passes through here too.
    void SaveOnPause(bool isPaused)
    {
        if (isPaused) Save();
    }

    void Save()
    {
        _player.SaveTimestamp = Chrono.Now();
        if (_slot.Write(_player.Flat())) _flag.ClearDirty();
        else _retryAt = Clocks.RealNow + RetrySeconds;
    }
}
