using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>Back with the gold for something that a cat wishes for, straight into the shop.</summary>
public sealed class HomeEnter_InteriorShop(IInteriorShopStarter interiorShopStarter) : IHomeEnter
{
    CatType _targetCat;

    public void Prepare(HomeEnterArg arg)
    {
        _targetCat = (CatType)arg;
        interiorShopStarter.Prewarm();
    }

    public Task EnterAsync()
    {
        PopupSfxPlayBhv.SuppressPlayOpenForAMoment();
        return interiorShopStarter.StartAsync(_targetCat);
    }
}
