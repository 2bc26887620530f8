using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>A venue's pictures: mistakes are free, and the first win pays venue coins and star candy.</summary>
public sealed class VenueNonogramServant(UserData userData, DisplayValues displayValues, NonogramResultPanelPool resultPanels)
    : INonogramServant
{
    public bool PlainResult => true;

    public bool ResumeCountsAsPlay => false;

    public NonogramSkinKey? FixedSkin(NonogramGradedLv lv) => VenueUtils.VenueOf(lv.Index).Def().Skin;

    public INonogramModeModel CreateModeModel(NonogramGradedLv lv, GameSnapshot snapshot) => new NonogramModeModel_Plain();

    // The venues are not saved, so this needs no transaction.
    public void TransactWin(NonogramGradedLv lv, INonogramModeModel model, float levelPlayTime)
    {
        if (userData.NonogramVenueResult.IsCleared(lv.Index)) return;

        userData.NonogramVenueResult.Clear(lv.Index);
        userData.LanternWorld.Venue(VenueUtils.VenueOf(lv.Index)).Earn(GameConfig.LanternWorld_FirstClearPay);
        userData.LanternWorld.Earn(GameConfig.LanternWorld_FirstClearStarCandy);
        displayValues.PlusStarCandy(GameConfig.LanternWorld_FirstClearStarCandy);
    }

    public void PrewarmResultPanel() { }

    public Task<INonogramResultPresenter> OpenResultPanelDeactivatedAsync(NonogramContext ctx) =>
        resultPanels.OpenDeactivatedAsync(ctx, oldStarCount: 0);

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
