using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.HUD;

[Collection(typeof(SharedState))]
public sealed class MoneyFlowTests
{
    [Theory]
    [InlineData(0, true, 100)]
    [InlineData(100, true, 0)]
    [InlineData(101, false, 100)]
    public void A_price_is_paid_if_the_wallet_covers_it_and_else_a_note_says_so(int price, bool paid, int left)
    {
        using var log = new LogCapture();
        using var stage = new MoneyStage(gold: 100);
        Node layer = stage.Root.PanelRoot;

        Assert.Equal(paid, stage.Get<MoneyFlow>().PayOrBubble(new Gold(price), layer, layer));

        Assert.Equal(left, stage.Player.Wallet.Gold.Val);
        Assert.Equal(paid, layer.SceneObject.GetDown<Tooltip>() is null);
        Assert.Empty(log.Messages);
    }

    [Theory]
    [InlineData("YesButton", 1)]
    [InlineData("NoButton", 0)]
    public void A_player_short_of_gold_sees_their_pencils_while_they_are_asked_to_earn_some(string answer, int departures)
    {
        using var stage = new MoneyStage(gold: 5);
        int departed = 0;

        Assert.False(stage.Get<MoneyFlow>().PayOrRoute(new Gold(6), beforeRoute: () => departed++));
        stage.Pass(1);
        Assert.Equal(MoneyReadouts.Pencil, stage.Hud.Shown.Readouts);
        Answer(stage, answer);

        Assert.Equal((departures, MoneyReadouts.None, 5), (departed, stage.Hud.Shown.Readouts, stage.Player.Wallet.Gold.Val));
    }

    [Theory]
    [InlineData(2, true, null, 1)]
    [InlineData(4, true, "YesButton", 3)]
    [InlineData(4, false, "OkButton", 3)]
    public void Gems_are_paid_or_lead_to_the_gift_shop_or_to_a_guide(int price, bool route, string? button, int left)
    {
        using var stage = new MoneyStage();
        stage.Player.Wallet.SetGem(new(3));
        bool departed = false;

        Assert.Equal(button is null, stage.Get<MoneyFlow>().PayOrRoute(new Gem(price), route, () => departed = true));
        if (button is not null) Answer(stage, button);

        Assert.Equal((left, button == "YesButton"), (stage.Player.Wallet.Gem.Val, departed));
    }

    [Theory]
    [InlineData(true, 0, true, 40)]
    [InlineData(false, 0, false, 100)]
    [InlineData(true, 50, false, 50)]
    public void A_confirmed_price_is_paid_only_if_the_gold_is_still_there(bool confirms, int spentMeanwhile, bool paid, int left)
    {
        using var log = new LogCapture();
        using var stage = new MoneyStage(gold: 100);
        var money = stage.Get<MoneyFlow>();
        var answer = new TaskCompletionSource<bool>();

        Task<bool> paying = money.PayOrRouteAsync(new Gold(60), _ => answer.Task);
        money.Pay(new Gold(spentMeanwhile));
        answer.SetResult(confirms);

        Assert.Equal((paid, left), (stage.Finish(paying), stage.Player.Wallet.Gold.Val));
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void Nothing_is_paid_inside_another_transaction()
    {
        using var log = new LogCapture();
        using var stage = new MoneyStage(gold: 100);
        stage.Transactor.Begin(TransactionType.DebugMoneyPlus);

        Assert.False(stage.Get<MoneyFlow>().PayOrRoute(new Gold(1)));

        Assert.Equal(100, stage.Player.Wallet.Gold.Val);
        log.AssertOnly("Cannot pay while another transaction is running.");
    }

    [Theory]
    [InlineData(MoneySource.Nonogram)]
    [InlineData(MoneySource.GiftShop)]
    public void A_route_cannot_leave_the_player_stuck(MoneySource source) =>
        new FlowBreaker(stage => RouteAndComeBackAsync(stage, source), "YesButton")
        {
            Arrange = stage => stage.Reach(),
            Expect = stage => Assert.Equal(MoneyReadouts.None, stage.Get<Hud>().Shown.Readouts),
        }.Run();

    [Fact]
    public void A_purchase_with_a_question_cannot_leave_the_player_stuck() => new FlowBreaker(BuyAsync, "YesButton")
    {
        Arrange = stage => stage.Player.Wallet.SetGold(new(100)),
    }.Run();

    static async Task RouteAndComeBackAsync(HomeStage stage, MoneySource source)
    {
        var (veil, closed) = (stage.Get<ScreenTransition>(), stage.Get<ScopeCancellation>().Token);
        await stage.Get<MoneyFlow>().RouteGoldAsync(source);
        await Wait.While(veil.IsEnterState, closed);
        closed.ThrowIfCancellationRequested();
        if (stage.Puzzle is { } puzzle) await puzzle.LeaveGameAsync(NonogramGameExitMode.Home_LevelLeave);
        if (source == MoneySource.GiftShop) stage.Get<ActivityManager>().FindByName(nameof(Address.GiftShop))!.ExitNearest();
    }

    static Task BuyAsync(HomeStage stage) => stage.Get<MoneyFlow>().PayOrRouteAsync(new Gold(60), price =>
        stage.Get<ModalOpener>().PromptAsync(ModalForm.Notice(TextForm.Literal("Buy it?")).YesGold_NoLater(price)));

    static void Answer(MoneyStage stage, string button)
    {
        stage.Pass(1);
        Node dialog = stage.Get<PopupStack>().Frames[^1].Panel;
        stage.Click(dialog.FindDeep(button)!);
        stage.Pass(1);
        Assert.Empty(stage.Get<PopupStack>().Frames);
    }
}
