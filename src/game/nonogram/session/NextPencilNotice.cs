using Lanternloft.Ads;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>Tells a player who is out of pencils when the next one comes, and closes when it has.</summary>
// TODO: drop this file once the pencil popup, with its advertisement and its offers, exists.
public sealed partial class NextPencilNotice : Component
{
    [TemplateField] TimerWithClock _timer = null!;
    [Inject] PencilState? _pencils;

    StandardTime? _due;

    protected override void OnStart()
    {
        _due = _pencils?.NextFillTime;
        if (_due is { } due) _timer.SetTimer(due - Chrono.Now());
    }

    protected override void OnUpdate()
    {
        _timer.UpdateTimer();
        if (_pencils?.NextFillTime != _due) SceneObject.ExitUnlessLeft();
    }
}

/// <summary>Opens the notice, and offers an ad to those who would rather not wait.</summary>
public sealed class NextPencilOffer(
    ModalOpener modalOpener, AdService ads, RewardedAdFlow rewardedAdFlow, PencilAdFlow pencilAdFlow, UICanvas ui)
{
    public async Task RunAsync()
    {
        Pencil reward = GameConfig.AdReward_Pencil;
        ModalForm offer = new ModalForm(
                TK(Lines.Common.Modal_NotEnoughPencil_Title),
                Form(TK(Lines.PlayNotices.Notice_NextPencil)).Var(TextUsage.Identity, reward.Value))
            .Yes(TK(Lines.PlayNotices.Button_Watch)).YesIcon(IconId.Ad).No(TK(Lines.Common.Button_Later));

        if (await modalOpener.PromptAsync(offer, Address.NextPencilNotice)
            && await rewardedAdFlow.LoadAsync(ads.Rewarded, PencilAdFlow.EventPrefix(reward)))
            await pencilAdFlow.RunAsync(ads.Rewarded, reward, ui.Content.Position.AsVector2());
    }
}
