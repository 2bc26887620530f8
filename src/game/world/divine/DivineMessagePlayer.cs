using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.World;

/// <summary>Lets the voice from above speak one line, over everything else.</summary>
public sealed class DivineMessagePlayer(PopupStack popupStack, InputLock inputLock, ScopeCancellation scope)
{
    const float DuckVolume = 0.5f, DuckSeconds = 1;
    const float PauseSeconds = 0.3f;

    /// <summary>Ends when the player has dismissed the line and it begins to fade.</summary>
    /// <param name="ducking">Lowers the music meanwhile.</param>
    public async Task PlayAsync(TextForm line, bool ducking)
    {
        CancellationToken closed = scope.Token;
        using Hold locked = inputLock.Lock();
        using BgmDuckScope? duck = ducking ? BgmDucking.Scope(DuckVolume, DuckSeconds, DuckSeconds) : null;

        SceneObject panel = await popupStack.OpenAsync(Address.DivineMessage).UntilCut(closed);
        DivineMessageView view = panel.Get<DivineMessageView>()!;
        try
        {
            view.Enter();
            await Wait.Seconds(PauseSeconds, closed);
            locked.Dispose();
            await view.PlayLineAsync(line).UntilCut(closed);
        }
        finally
        {
            if (view.IsAlive()) view.ExitAndDestroySelf();
        }
    }
}
