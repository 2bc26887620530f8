using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The tokens that are gathered for a premium cat. Once all are there, the cat moves in.</summary>
public sealed partial class GatheringPopup : Component
{
    const float HintY = 90;

    [TemplateField] CanvasGroup _canvasGroup = null!;
    [TemplateField] PremiumCatProductView _productView = null!;
    [TemplateField] LText _descText = null!;
    [TemplateField] UIBoxKey _rewardBoxKey = null!;
    [TemplateField] UIButtonGraphic _purchaseButton = null!, _nonogramButton = null!;
    [TemplateField] LText _purchaseLabel = null!;
    [TemplateField] StateMaster[] _tokenSlots = [];
    [TemplateField] List<UICatGatheringToken> _tokens = [];

    [Inject] DiContainer _di;
    [Inject] ITransactor _transactor;
    [Inject] PremiumCatGatheringModel _gathering;
    [Inject] PremiumCatEventProvider _eventProvider;
    [Inject] CatRepo _cats;
    [Inject] PopupStack _popups;

    CatType _catType;
    PremiumCatNeeds _needs;

    public enum Token { None, Collected }

    protected override void OnAwake()
    {
        StandardTime? end = _gathering.IsFull() ? null : _gathering.ShownEnd(GameDate.Today());
        _productView.FillContent(_di, _needs, end, TK(Lines.PremiumCat_OfferUI.TimeLimit_LastDay));
        _descText.SetTextVar(_catType);
        _rewardBoxKey.SetDef(_needs.Catalog!.BoxKeyDef);
        ShowButton(_gathering.IsFull());

        foreach (var (i, slot) in _tokenSlots.Index())
            slot.SetState((int)(i < _gathering.TokenAmount.Val() ? Token.Collected : Token.None));
        foreach (UICatGatheringToken token in _tokens) token.Set(_catType);
    }

    protected override void OnUpdate()
    {
        if (_gathering.IsExpired(GameDate.Today())) SceneObject.ExitUnlessCovered();
    }

    void ShowButton(bool isFull)
    {
        _purchaseButton.SetGOActive(isFull);
        _nonogramButton.SetGOActive(!isFull);
        _nonogramButton.SceneObject.Get<Clickable>()!.OnClick += _ => PlayForTokens();
        if (!isFull) return;

        _purchaseButton.ColorSet = _needs.Catalog!.ButtonColorSet;
        _purchaseLabel.color = _needs.Catalog.ButtonColorSet.TextColor;
        _purchaseButton.SceneObject.Get<Clickable>()!.OnClick += _ => Claim();
    }

    void PlayForTokens() => _di.Resolve<IMainTrackPlay>().Play(onVeiled: LeaveWithAllBelow);

    // The offer may have come up over the album, or over whatever was open when its notice was clicked.
    void LeaveWithAllBelow()
    {
        foreach (PanelFrame frame in _popups.Frames.ToArray())
            if (!frame.IsEmpty) frame.Panel.SceneObject.ExitUnlessLeft(silent: true);
    }

    void Claim()
    {
        if (!_gathering.IsFull())
        {
            Tooltipper.Instance.Pop(
                Form(TK(Lines.PremiumCat_OfferUI.Hint_GatherMore)).Var_GatheringTokenName(_catType), TooltipSkin.Default, Node,
                _purchaseButton.Node, HintY, playOpenSfx: false);
            return;
        }

        _canvasGroup.Interactable = false;
        if (_cats.Has(_catType)) EndForOwnedCat();
        else MoveIn();
    }

    void EndForOwnedCat()
    {
        L.E($"Ending a gathering on an owned cat - cat={_catType}");
        _transactor.ExecutePremiumCatGatheringEnd();
        SceneObject.ExitNearest();
    }

    void MoveIn()
    {
        B.Prewarm(Address.BoxKeyObtainLongtake);
        if (!_transactor.ExecutePremiumCatGatheringClaim(_catType))
        {
            _canvasGroup.Interactable = true;
            return;
        }

        _eventProvider.SyncStateToEngaging(_catType);
        _di.Resolve<INewCatFlow>()
            .RunPremiumAsync(_catType, onVeiled: () => SceneObject.ExitUnlessLeft(silent: true)).Forget();
    }

    void DI_Constructor(CatType catType, PremiumCatNeeds needs) => (_catType, _needs) = (catType, needs);
}
