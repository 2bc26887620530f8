using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Offers the key to the next room, with the shadow of the cat that waits for it.</summary>
public sealed partial class NewCatPopup : Component, ISubmitHandler
{
    [TemplateField] PriceButton _purchaseButton = null!;
    [TemplateField] UISwfPlayer _silhouette = null!;

    [Inject] INewCatFlow _flow;
    [Inject] UserData _userData;
    [Inject] GameEventBus _eventBus;
    [Inject] MoneyFlow _moneyFlow;
    [Inject] Noticer _noticer;

    CatType _catToUnlock;
    Gold _price;
    bool _isSold;

    bool IsPurchasable => _userData.Wallet.Affordable(_price);

    public void Submit(Component sender)
    {
        if (_isSold) return;

        NewCatTelly.PurchaseAttempted(IsPurchasable);
        if (!_moneyFlow.AffordableOrRoute(_price, MoneySource.Nonogram, () => SceneObject.ExitUnlessLeft())) return;

        _isSold = true;
        _flow.RunRegularAsync(_catToUnlock, _price).Forget();
        SceneObject.ExitNearest();
    }

    protected override void OnAwake()
    {
        if (!Tables.CatUnlock.TryGetNextCatToUnlock(_userData.CatRepo.Mask, out _catToUnlock, out _, out Gold? price))
            throw new InvalidOperationException("고양이 구매 팝업을 표시했으나 실제로 구매가능한 고양이가 없습니다.");

        _price = price.GetValueOrDefault();
        if (price is null)
        {
            _purchaseButton.SetFree();
        }
        else
        {
            _purchaseButton.SetPrice(_price);
            _purchaseButton.SetAffordable(IsPurchasable);
        }
        _noticer.Dismiss();
        NewCatTelly.PopupOpen(_catToUnlock);
        _eventBus.OnQuestChecked?.Invoke();
        ShowSilhouetteAsync().Forget();
    }

    async Task ShowSilhouetteAsync()
    {
        await CatClipCache.LoadAsync(new CatMask(_catToUnlock)).UntilCut(Lifetime);
        _silhouette.PlaySequences(CatClipCache.Get(_catToUnlock), CatSequenceUtils.ForeverSitIdle());
    }
}
