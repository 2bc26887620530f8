using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

public interface IOtherlandActivityStarter
{
    /// <summary>Ends when the otherland is open and the veil begins to lift.</summary>
    Task StartAsync();
}

public sealed class OtherlandActivityStarter(
    ActivityManager activities, ScreenTransition transition, OtherlandEntranceNewMark newMark, UserData user,
    ScopeCancellation scope) : IOtherlandActivityStarter
{
    public async Task StartAsync()
    {
        newMark.Unset();
        using BgmFadeOutScope silence = BgmPlayer.FadeOutScope();
        activities.Prewarm(Address.OtherlandActivity);

        using IDisposable veil = await transition.EnterAsync(ScreenTransitionStyle.Otherland);
        scope.Token.ThrowIfCancellationRequested();
        await activities.OpenAsync(Address.OtherlandActivity, new(OtherlandModelFactory.Create(user)));
    }
}
