using Lanternloft.Awards;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The book of all gifts. The first look at a newly given one pays a little gold.</summary>
public sealed partial class GiftEncycloPopup : Component
{
    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;
    [TemplateField] GiftInfoPresenter _giftInfoPresenter = null!;
    [TemplateField] GiftCollection _collection = null!;
    [TemplateField] GiftMatchWidget _matchWidget = null!;

    [Inject] UserState _user;
    [Inject] ITransactor _transactor;
    [Inject] MoneyEarnFx _earnFx;

    enum Seq { TurnPage }

    protected override void OnStart()
    {
        Present(GiftSampler.TutorialGift, cellIndex: 0);
        _collection.FillContent(_user);
        _collection.BringUpNews();
        _collection.OnSelectionChanged += OnSelectionChanged;
    }

    void OnSelectionChanged(GiftKey gift, int cellIndex)
    {
        Present(gift, cellIndex);
        _cue.PlayAsync(Seq.TurnPage).Forget();
        if (!_user.Pref.GiftNews.TryRemove(gift) || _user.Data.GiftUncoverReg.IsHidden(gift)) return;

        _transactor.ExecuteGiftFoundReward();
        PlayEarnGoldAsync(_collection.CellWPos(cellIndex)).Forget();
    }

    void Present(GiftKey gift, int cellIndex)
    {
        GiftUncoverReg uncovered = _user.Data.GiftUncoverReg;
        _giftInfoPresenter.FillContent(gift, cellIndex + 1, uncovered.IsUncovered(gift));
        _matchWidget.FillContent(Tables.Gift[gift], uncovered[gift], exclude: CatUtils.PremiumMask - _user.Data.CatRepo.Mask);
    }

    async Task PlayEarnGoldAsync(Vector2 cellWPos)
    {
        using (Hud.DeclareOn(this, MoneyReadouts.Gold)) await _earnFx.EarnAsync(GameConfig.Gift_FoundGoldReward, cellWPos);
    }
}
