using Lanternloft.Awards;
using Lanternloft.Content;
using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Tests.HUD;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.Awards;

[Collection(typeof(SharedState))]
public sealed class AwardTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly MoneyStage _stage = new();

    AwardPlayer Player => _stage.Get<AwardPlayer>();

    PopupStack Popups => _stage.Get<PopupStack>();

    DisplayValues Shown => _stage.Get<DisplayValues>();

    [Theory]
    [InlineData(5, 0.6f)]
    [InlineData(70, 0.8f)]
    [InlineData(500, 1)]
    public void More_pencils_make_a_larger_picture(int amount, float scale)
    {
        Player.Standby(new Pencil(amount), new Sprite(new Texture(1344, 672)));
        Player.ActionAsync().Forget();

        var sequence = Scenes.Find<MoneyAwardSequence>()!;
        Assert.Equal(scale, sequence.Root.LocalScale.X, 0.001f);
        Assert.Equal(50, sequence.ProductImage.ScaleFactor, 0.001f);
    }

    [Fact]
    public void The_picture_of_an_earlier_standby_is_not_shown_for_the_next()
    {
        Player.Standby(new Pencil(5), B.SpriteSync(Address.IconGem));
        _stage.Finish(Player.WaitForReadyAsync());

        Player.Standby(new Pencil(9), B.SpriteSync(Address.IconPencil));
        Player.ActionAsync().Forget();

        Assert.Equal("IconPencil", Scenes.Find<MoneyAwardSequence>()!.ProductImage.Sprite!.Name);
    }

    [Fact]
    public void An_award_that_fails_closes_and_passes_the_error_on()
    {
        ShowTargets();
        Player.Standby(TowerSkinKey.Night);
        Task award = Player.ActionAsync();
        _stage.Pass(0.5);

        Scenes.Find<SkinAwardLongtake>()!.SceneObject.Get<CuePlayer>()!.Stop();
        _stage.Pass(1);

        Assert.True(award.IsCanceled);
        Assert.Empty(Popups.Frames);
    }

    [Fact]
    public void Pencils_whose_picture_fails_to_load_still_reach_the_counter()
    {
        int before = Shown.Pencil.Value;
        Player.Standby(new RewardData(new Pencil(30)), Task.FromException<Sprite?>(new IOException()));

        Assert.Throws<IOException>(() => _stage.Finish(Player.ActionAsync()));
        Assert.Equal(before + 30, Shown.Pencil.Value);
    }

    [Fact]
    public void Pencils_whose_award_is_called_off_still_reach_the_counter_once()
    {
        int before = Shown.Pencil.Value;
        Player.Standby(new RewardData(new Pencil(30)));

        Player.StandDown();
        Player.StandDown();

        Assert.Equal(before + 30, Shown.Pencil.Value);
    }

    [Fact]
    public void The_dot_of_the_tower_skins_stays_dark_until_the_skin_has_landed()
    {
        ShowTargets();
        var badges = _stage.Get<Badges>();
        badges.Register(BadgeKey.TowerSkin, () => true, []);
        Player.Standby(TowerSkinKey.Night);
        Task award = Player.ActionAsync();
        var longtake = Scenes.Find<SkinAwardLongtake>()!;

        _stage.StepUntil(() => longtake.SkinInFlight);
        _stage.Pass(0.9);
        Assert.False(badges.Shown(BadgeKey.TowerSkin));
        Assert.Null(Scenes.Find<SortingLift>());

        _stage.Finish(award);
        _stage.Step(2);
        Assert.True(badges.Shown(BadgeKey.TowerSkin));
    }

    [Theory]
    [InlineData("AwardPencils", 0.5)]
    [InlineData("AwardPencils", 2)]
    [InlineData("AdFree", 0.5)]
    [InlineData("AdFree", 3.6)]
    [InlineData("AwardEndless", 0.5)]
    [InlineData("AwardEndless", 3)]
    public void A_celebration_that_is_destroyed_leaves_nothing_behind_and_the_counter_right(string flow, double afterSeconds)
    {
        int effects = _stage.Get<EarnFx>().Root.Parent!.ChildCount;
        AwardFlowTests.Start(flow, _stage).Forget();
        _stage.Pass(afterSeconds);

        Popups.Abandon(Popups.Frames.Single());
        _stage.Pass(3.2);

        Assert.Equal(_stage.Stored(CurrencyType.Pencil), Shown.Pencil.Value);
        Assert.Equal(_stage.Player.PencilState.IsInfinite(), Shown.PencilInfinite);
        Assert.Equal(effects, _stage.Root.EffectRoot.ChildCount);
        Assert.Equal(MoneyReadouts.None, _stage.Hud.Shown.Readouts);
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void A_bundle_awards_its_board_skins_in_order_and_lifts_dim_and_play_button_only_for_the_last()
    {
        NonogramSkinKey[] skins = [(NonogramSkinKey)1, (NonogramSkinKey)2];
        ShowTargets();
        SceneObject popup = _stage.Finish(Popups.OpenAsync(Address.PencilPromotionPurchaseLongtake));
        var reward = new IAPReward { Pencil = new(120), NonogramSkins = new(skins) };
        Task celebration = popup.Get<IBundleLongtake>()!.PlayAsync(reward, Popups.Frames.Single().HoldDim(immediate: true));
        var longtake = popup.GetDown<SkinAwardLongtake>()!;

        foreach (NonogramSkinKey skin in skins)
        {
            _stage.StepUntil(() => longtake.SkinInFlight);
            Assert.Equal(SkinIconHolder.Load((SkinKey)skin), popup.GetDown<SkinIconGraphic>()!.Sprite);
            Assert.Equal(skin == skins[^1], Scenes.Find<SortingLift>() is not null);
            _stage.StepUntil(() => !longtake.SkinInFlight);
        }
        _stage.Finish(celebration);
        _stage.Pass(1);

        Assert.Null(Scenes.Find<SortingLift>());
        Assert.Empty(Popups.Frames);
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void The_environment_holds_input_and_the_long_take_flag_until_it_is_disposed()
    {
        int before = TakenHolds.All.Count;
        var environment = _stage.Scopes.Home.Instantiate<BundleLongtakeEnvironment>().SetUp();
        Assert.True(_stage.Get<LongtakeFlag>().IsHeld);

        environment.Dispose();
        environment.Dispose();

        Assert.Equal(before, TakenHolds.All.Count);
        Assert.Empty(_log.Messages);
    }

    public void Dispose()
    {
        _stage.Dispose();
        _log.Dispose();
    }

    void ShowTargets() =>
        _stage.Scopes.Home.InstantiateTemplate(B.TemplateSync(AddressUtils.Of("SampleSkinTargets"))!, _stage.Root.PanelRoot);
}

[Collection(typeof(SharedState))]
public sealed class AwardFlowTests
{
    [Theory]
    [InlineData("EarnGold")]
    [InlineData("AwardPencils")]
    [InlineData("AwardTower")]
    [InlineData("AwardEndless")]
    [InlineData("AdFree")]
    public void No_award_leaves_the_player_stuck_or_a_counter_wrong(string flow) => new FlowBreaker(stage => Start(flow, stage))
    {
        Arrange = stage => stage.Get<DisplayValues>(),
        Expect = stage =>
        {
            stage.Pass(seconds: 5);
            Assert.Equal<int>(stage.Player.Wallet.Gold.Val, stage.Get<DisplayValues>().Gold.Value);
            Assert.Equal<int>(stage.Player.PencilState.Pencil.Value, stage.Get<DisplayValues>().Pencil.Value);
        },
    }.Run();

    internal static Task Start(string flow, HomeStage stage) =>
        new AwardShelf().Flows.Single(each => each.Name == flow).Start(stage.Scopes.Home);
}
