using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>A home knows only the guest of its own month. So it is built anew once that is over and the player looks away.</summary>
public sealed class PremiumCatMonthTurn(
    PremiumCatEventProvider events, HomeWidgetIdleDaemon idle, HomeReloader reloader, ScopeCancellation scope)
{
    public async Task RunAsync()
    {
        await Wait.Until(() => idle.Away && events.ResolvedIn != Chrono.LocalNow().GetMonth(), scope.Token);
        reloader.ReloadOnProperTime();
    }
}
