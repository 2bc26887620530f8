using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>How the <see cref="SaveGovernor"/> reaches the player.</summary>
public interface ISaveGovernorDelegate
{
    /// <summary>Whether the player may be interrupted now.</summary>
    bool IsHomeIdle => true;

    /// <returns>True keeps the local copy, false takes the cloud's, and null is no choice.</returns>
    Task<bool?> PromptUserDataSelectorAsync(UserData localUserData, UserData remoteUserData);

    void ReserveReloadScene();

    /// <returns>Whether the player was told.</returns>
    Task<bool> NoticeDiskFullAsync();
}

/// <summary>Speaks only when the player may be interrupted.</summary>
public sealed class SaveGovernorDelegate(HomeReloader reloader, InterruptionBarrier barrier, ModalOpener modals)
    : ISaveGovernorDelegate
{
    public bool IsHomeIdle => !barrier;

    // TODO: wait and hold as below, and ask through the ConflictPopup, once it exists.
    public Task<bool?> PromptUserDataSelectorAsync(UserData localUserData, UserData remoteUserData) =>
        Task.FromResult<bool?>(null);

    public void ReserveReloadScene() => reloader.ReloadOnProperTime();

    public async Task<bool> NoticeDiskFullAsync()
    {
        if (!await reloader.WaitIdleAsync()) return false;

        using (barrier.Scoped()) await modals.PromptAsync(ModelOpenerUtils.StorageFull());
        return true;
    }
}
