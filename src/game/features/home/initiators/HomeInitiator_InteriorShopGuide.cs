using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Leads to the shop, again and again, until the first piece of furniture is bought.</summary>
public sealed class HomeInitiator_InteriorShopGuide(HomeSettling settling, DiContainer di) : IHomeInitiator
{
    public async Task AfterPanelInstantiated(float fadeTime)
    {
        await settling.WaitAsync(fadeTime);
        di.Instantiate<InteriorShop_Tutorial_Guide>().RunAsync().Forget();
    }
}
