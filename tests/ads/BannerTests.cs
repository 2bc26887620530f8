using Lanternloft.Ads;
using Lanternloft.Content;
using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.Ads;

[Collection(typeof(SharedState))]
public sealed class BannerTests
{
    static bool IsUp => Scenes.Find<HouseBannerView>() is { SceneObject.ActiveSelf: true };

    [Theory]
    [InlineData(AdRoute.Direct)]
    [InlineData(AdRoute.Mediated)]
    public void The_banner_is_up_while_it_is_asked_for_and_not_forbidden(AdRoute route)
    {
        using var stage = new AdStage(route: route);
        var banners = stage.Get<BannerAdsManager>();
        Undo first = banners.Show(), second = banners.Show();
        stage.StepUntil(() => IsUp);
        HouseBannerView view = Scenes.Find<HouseBannerView>()!;

        first.Dispose();
        stage.Hurry(1);
        Assert.True(IsUp);

        Undo hidden = banners.ForceHide();
        second.Dispose();
        stage.Hurry(40);
        Assert.Equal((false, true), (IsUp, view.IsAlive()));
        Assert.Single(stage.Spy.Starting("Ad_Loaded"));

        hidden.Dispose();
        stage.Hurry(1);
        Assert.False(view.IsAlive());
    }

    [Fact]
    public void The_last_eight_fills_are_remembered()
    {
        using AdStage stage = new AdStage().Connected();
        using Undo shown = stage.Get<BannerAdsManager>().Show();
        stage.StepUntil(() => IsUp);
        BannerFillLog.Fill first = stage.Ads.Banner.RecentFills[0];
        while (stage.Ads.Banner.RecentFills[0].ResponseId == first.ResponseId && Clocks.Now < 10_000) stage.Step(seconds: 0.2);
        stage.Hurry(1);

        Assert.Equal(8, stage.Ads.Banner.RecentFills.Count);
        Assert.All(stage.Ads.Banner.RecentFills, fill => Assert.True(fill.ShownSec > fill.LoadedSec));
        Assert.Equal(9, stage.Spy.Starting("Ad_Revenue").Length);
    }

    [Theory]
    [InlineData(3, false, false)]
    [InlineData(4, false, true)]
    [InlineData(4, true, false)]
    public void A_play_has_the_banner_or_the_cat(int level, bool isAdFree, bool hasBanner)
    {
        using AdStage stage = new AdStage().Connected();
        if (isAdFree) stage.Player.FlagList.Set(FlagKey.RemovedBannerAndInterstitialAds);
        stage.Finish(stage.Get<NonogramInception>().StartAsync(
            PuzzleShelf.Reach(stage.Player, NonogramMainTrack.Normal, level),
            new(NonogramEntry.Home, NonogramPlayCostType.None)));

        Assert.Equal(hasBanner, stage.Ads.Banner.IsShowing);
        Assert.Equal(!hasBanner, Scenes.Find<NonogramBottomSlot>()!.CanShowCat());
    }

    [Theory]
    [InlineData(960, false)]
    [InlineData(1100, true)]
    public void The_result_has_the_banner_or_a_cat(int height, bool hasBanner)
    {
        using AdStage stage = new AdStage().Connected();
        stage.Resize(540, height);
        stage.Finish(stage.Get<NonogramInception>().StartAsync(
            PuzzleShelf.Reach(stage.Player, NonogramMainTrack.Normal, 4), new(NonogramEntry.Home, NonogramPlayCostType.None)));
        stage.StepUntil(() => IsUp);
        SceneObject cat = Scenes.Find<NonogramBottomSlot>()!.Node[0].SceneObject;

        stage.Walk("solve", "wait AcceptRewardButton");
        Assert.Equal((hasBanner, !hasBanner), (IsUp, cat.ActiveSelf));
    }

    [Theory]
    [InlineData(NonogramControlType.Touch)]
    [InlineData(NonogramControlType.Cross)]
    public void The_lowest_playfield_leaves_room_for_the_sign(NonogramControlType controls)
    {
        using AdStage stage = new AdStage().Connected();
        using Undo shown = stage.Get<BannerAdsManager>().Show();
        stage.StepUntil(() => IsUp);
        HouseBannerView view = Scenes.Find<HouseBannerView>()!;
        view.SceneObject.GetDown<LText>()!.SetLiteral("Nine out of ten cats slept through this, and so did the tenth.");
        stage.Hurry(1);

        RectNode sign = view.SceneObject.GetDown<ContentPadding>()!.Rect!;
        float top = view.Rect!.AnchoredPosition.Y + sign.AnchoredPosition.Y + sign.LocalRect.Height;
        Assert.InRange(top, 80, PlayfieldLayout.Solve(1920, ControlLayout.Get(controls)).BottomMarginGiven);
    }

    [Fact]
    public void The_cat_on_the_banner_looks_on_at_the_play()
    {
        using AdStage stage = new AdStage().Connected();
        stage.Finish(stage.Get<NonogramInception>().StartAsync(
            PuzzleShelf.Reach(stage.Player, NonogramMainTrack.Normal, 4), new(NonogramEntry.Home, NonogramPlayCostType.None)));
        stage.StepUntil(() => IsUp);
        var cat = Scenes.Find<HouseBannerView>()!.SceneObject.GetDown<OnlookingCat>()!;
        NonogramEventBus play = Scenes.Find<NonogramActivity>()!.Ctx.EventBus;

        play.AfterMistake!(new(0, 0), MistakeCost.None);
        stage.Pass(0.1);
        Assert.True(cat.Leap > 0);

        play.AfterFillCellWithStroke!(default, 0, true);
        stage.Pass(0.6);
        Assert.True(cat.HasPawUp);
    }

    [Theory]
    [InlineData(732, false, 0, null, 0)]
    [InlineData(732, true, 0, 468, 0)]
    [InlineData(732, true, 200, 320, 1)]
    [InlineData(400, true, 0, null, 0)]
    public void Only_a_wide_window_limits_its_width(int safe, bool landscape, int configured, int? width, int complaints)
    {
        using var log = new LogCapture();
        Assert.Equal((width, complaints), (DirectBannerAdSlot.WidthPt(safe, landscape, configured), log.Messages.Count));
    }

    [Theory]
    [InlineData(0, 30, 0)]
    [InlineData(15, 30, 1)]
    [InlineData(45, 45, 0)]
    [InlineData(600, 120, 1)]
    public void Its_refresh_rate_is_kept_within_bounds(int configured, int running, int complaints)
    {
        using var log = new LogCapture();
        Assert.Equal((running, complaints), (DirectBannerAdSlot.RefreshRateSec(configured), log.Messages.Count));
    }
}
