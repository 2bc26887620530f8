using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.Tests.Features.TowerPlay;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class InteriorShopTests
{
    const string WishesForLamp = "StoryAt 1; MissionRunning false; GoldAt ";

    static readonly InteriorKey _lamp = new(CatType.Normal, (InteriorIndex)5);
    static readonly int _price = Tables.Interior[_lamp].Price.Val;

    [Fact]
    public void A_double_click_buys_once_and_the_camera_cuts_behind_the_cover_however_fast_the_parcel_is_opened()
    {
        using HomeStage stage = InShop(gold: 100);
        List<string> news = [];
        stage.Get<GameEventBus>().OnInteriorPurchased += _ => news.Add("purchased");
        stage.Get<GameEventBus>().OnInteriorDeliveryTransition += _ => news.Add($"veiled by {CoverAlpha(stage)}");

        stage.Play("tap Piece5/BuyButton\nwait PurchaseButton");
        Clickable buy = stage.Get<PopupStack>().FirstOrDefault<InteriorDetailPopup>()!.SceneObject.GetDown<PriceButton>()!.Clickable;
        buy.ProxyClick();
        buy.ProxyClick();
        Assert.Equal((100 - _price, true), Books(stage));
        stage.TapUntil(() => StandsInRoom(stage), "Parcel");
        stage.Pass(4);

        Assert.Equal(["purchased", "veiled by 1"], news);
        Assert.Equal((100 - _price, true), Books(stage));
        Assert.Equal([_lamp], stage.Get<HomeStore>().NewlyInstalledInteriors);
        Assert.False(IsThere("InteriorShopActivity") || stage.Get<CatActorHideFlag>().IsOn);
    }

    [Fact]
    public void Gold_that_went_while_the_popup_was_open_buys_nothing()
    {
        using var log = new LogCapture();
        using HomeStage stage = InShop(_price);
        stage.Play("tap Piece5/BuyButton\nwait PurchaseButton");
        stage.Get<MoneyFlow>().Pay(new Gold(1));

        stage.Play("tap PurchaseButton\ngone InteriorDetailPopup\nsee Carpenter\nwait LeaveShop");

        Assert.Equal((_price - 1, false), Books(stage));
        Assert.Contains(log.Messages, message => message.Contains("Failed to buy"));
    }

    [Theory]
    [InlineData("tap Piece5/BuyButton")]
    [InlineData("tap Piece5/PreviewButton\nsee Short\ntap PurchaseButton")]
    public void A_player_who_is_short_is_offered_a_puzzle(string taps)
    {
        using HomeStage stage = InShop(_price - 1);

        stage.Play($"{taps}\ntap YesButton\nsee NonogramActivity\ngone InteriorShopActivity\ngone InteriorDetailPopup");

        Assert.Equal((_price - 1, false), Books(stage));
    }

    [Theory]
    [InlineData("StoryAt 1; GoldAt 50", "OkButton")]
    [InlineData(WishesForLamp + "50", "PurchaseButton")]
    public void A_wish_list_sells_only_once_the_wish_is_accepted(string steps, string button)
    {
        using HomeStage stage = Home(steps);
        stage.Get<PopupStack>().OpenMissionInfoAsync(MissionKey.MainSecond, MissionInfoSource.World).Forget();

        stage.Play($"tap Wish1\ntap InteriorDetailPopup/{button}\ngone InteriorDetailPopup");

        bool isSold = button == "PurchaseButton";
        Assert.Equal((isSold, !isSold), (Books(stage).Owns, IsThere("MissionInfoPopup")));
    }

    [Fact]
    public void A_delivery_that_is_closed_early_still_leaves_the_piece_in_its_room()
    {
        using HomeStage stage = InShop(gold: 100);
        stage.Play("tap Piece5/BuyButton\ntap PurchaseButton\nsee Rider");

        stage.Get<PopupStack>().FirstOrDefault<InteriorDeliveryFlow>()!.SceneObject.ExitNearest();
        stage.Play("gone InteriorShopActivity\nwait PlayButton");

        Assert.True(StandsInRoom(stage));
        Assert.False(stage.Get<BoxStuffOutlineManager>().Shows(_lamp));
    }

    [Fact]
    public void Holding_the_key_hurries_the_delivery_and_nothing_after_it()
    {
        using HomeStage stage = InShop(gold: 100);
        stage.Play("tap Piece5/BuyButton\ntap PurchaseButton\nwait FastForward");
        InteriorDeliveryFlow flow = stage.Get<PopupStack>().FirstOrDefault<InteriorDeliveryFlow>()!;

        stage.Press(UIStage.CenterOf(flow.SceneObject.GetDown<FastForwardButton>()!));
        stage.Pass(1.2);
        Assert.False(IsThere("InteriorShopActivity"));

        flow.SceneObject.ExitNearest();
        Assert.Equal(1, Clocks.TimeScale);
    }

    [Fact]
    public void New_marks_that_were_seen_are_gone_once_the_shop_closes()
    {
        using HomeStage stage = Home(WishesForLamp + 0);
        var (marks, locked) = (stage.Get<InteriorNewMarks>(), new InteriorKey(CatType.Normal, (InteriorIndex)8));
        marks.Set(_lamp);
        marks.Set(locked);

        stage.Play("tap InteriorShop/Key\nsee Piece5/New\nsee Piece8\ngone Piece8/New\ntap LeaveShop\ngone InteriorShopActivity");

        Assert.Equal((false, true), (marks[_lamp], marks[locked]));
    }

    [Fact]
    public void A_locked_piece_gets_two_lines_and_another_choice_cuts_them_short()
    {
        using HomeStage stage = InShop(gold: 0);
        stage.Play("tap Piece8/Name\nexpect workbench\nexpect \"Have a look round\"\ntap Piece8/Name\nexpect workbench");

        stage.Play("tap Piece5/Name");
        stage.Pass(6);

        stage.Play($"patience 0.1\nexpect \"{Lanternloft.Text.TextResolver.Resolve(_lamp.FlavorText())}\"");
    }

    [Fact]
    public void A_puzzle_that_paid_for_a_wish_returns_into_the_shop()
    {
        using HomeStage stage = Home(WishesForLamp + 50);

        stage.Play("tap PlayButton\nwait PauseButton\nsolve");
        stage.TapUntil(() => IsThere("InteriorShopActivity"), "AcceptRewardButton", "SubButton");

        stage.Play("wait Piece5/BuyButton\ngone NonogramActivity");
    }

    [Fact]
    public void Buying_cannot_get_stuck_nor_part_gold_from_goods() =>
        new FlowBreaker(VisitAsync, "Parcel", "PurchaseButton", "Piece5/BuyButton")
        {
            WithTower = true,
            Player = () => Player(WishesForLamp + 100),
            Expect = stage => Assert.Equal(StandsInRoom(stage) ? (100 - _price, true) : (100, false), Books(stage)),
        }.Run();

    // Where the popup cannot be loaded, the player gives up after a while.
    static async Task VisitAsync(HomeStage stage)
    {
        CancellationToken home = stage.Get<ScopeCancellation>().Token;
        SceneObject shop = await stage.Get<IInteriorShopStarter>().StartAsync(CatType.Normal);
        await Wait.Seconds(2, home);
        if (!Books(stage).Owns) shop.ExitUnlessLeft();
        await Wait.While(() => stage.Get<LongtakeFlag>().IsHeld, home);
    }

    static HomeStage InShop(int gold)
    {
        HomeStage stage = Home(WishesForLamp + gold);
        stage.Play("tap InteriorShop/Key\nwait LeaveShop");
        return stage;
    }

    static (int Gold, bool Owns) Books(HomeStage stage) =>
        (stage.Player.Wallet.Gold.Val, stage.Player.CatRepo[CatType.Normal].InteriorInven.Owns(_lamp.Index));

    static bool StandsInRoom(HomeStage stage) => stage.Get<TowerActor>()[CatType.Normal].ActiveInteriors[_lamp.Index];

    static float CoverAlpha(HomeStage stage) => CanvasGroup.AlphaAt(
        stage.Get<PopupStack>().FirstOrDefault<InteriorDeliveryFlow>()!.Node.First(part => part.Name == "Cover"));
}
