using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>A venue's pictures: mistakes are free, and the first win pays venue coins and star candy.</summary>
public sealed class VenueNonogramServant(UserData userData, DisplayValues displayValues, NonogramResultPanelPool resultPanels)
    : INonogramServant
{
    VenuePay? _pay;

    public bool PlainResult => true;

    public bool ResumeCountsAsPlay => false;

    public NonogramSkinKey? FixedSkin(NonogramGradedLv lv) => VenueUtils.VenueOf(lv.Index).Def().Skin;

    public INonogramModeModel CreateModeModel(NonogramGradedLv lv, GameSnapshot snapshot) => new NonogramModeModel_Plain();

    // The venues are not saved, so this needs no transaction.
    public void TransactWin(NonogramGradedLv lv, INonogramModeModel model, float levelPlayTime)
    {
        _pay = null;
        if (userData.NonogramVenueResult.IsCleared(lv.Index)) return;

        _pay = new(GameConfig.LanternWorld_FirstClearPay, GameConfig.LanternWorld_FirstClearStarCandy);
        userData.NonogramVenueResult.Clear(lv.Index);
        userData.LanternWorld.Venue(VenueUtils.VenueOf(lv.Index)).Earn(_pay.Coins);
        userData.LanternWorld.Earn(_pay.StarCandy);
        displayValues.PlusStarCandy(_pay.StarCandy);
    }

    public void PrewarmResultPanel() { }

    public Task<INonogramResultPresenter> OpenResultPanelDeactivatedAsync(NonogramContext ctx) =>
        resultPanels.OpenDeactivatedAsync(ctx, oldStarCount: 0, _pay);

    public void ActivateResultPanel(INonogramResultPresenter presenter) => resultPanels.Activate(presenter);

    public void BeforeActivityExit() => resultPanels.Close();

    public HomeEnterFromNonogram ResolveHomeEnter(NonogramGameExitMode exitMode, NonogramContext ctx)
    {
        VenuePlayEnd end = exitMode switch
        {
            NonogramGameExitMode.Home_LevelComplete => VenuePlayEnd.Cleared,
            NonogramGameExitMode.Home_LevelLeave => VenuePlayEnd.Left,
            _ => throw new ArgumentOutOfRangeException(nameof(exitMode), exitMode, "not a venue play's exit"),
        };
        return new(HomeEnterType.NonogramVenue, HomeEnter_NonogramVenue.GetEnterArg(ctx.Lv, end));
    }
}
