using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;
using static Lanternloft.Tests.Features.TowerPlay;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class NewCatTests
{
    static readonly string[] _welcoming = ["ConfirmButton", "OpenLock", "RevealButton", "WelcomeButton"];

    [Theory]
    [InlineData("StoryAt 1", MoveInBoxAnimType.Lock, CatType.Rock)]
    [InlineData("MissionsDone", MoveInBoxAnimType.Lock, null)]
    public void The_wrapped_room_tells_what_it_waits_for(string steps, MoveInBoxAnimType answer, CatType? waiting)
    {
        using var stage = new HomeStage(Players.At(steps));

        stage.Scopes.Home.Instantiate<MoveInBoxTapDelegate>().Run(out MoveInBoxAnimType anim, out var message, out CatType? cat);

        Assert.Equal((answer, waiting), (anim, cat));
        Assert.NotNull(message);
    }

    [Theory]
    [InlineData(20, 15, true)]
    [InlineData(4, 4, false)]
    public void A_double_tap_buys_one_cat_or_none(int gold, int left, bool movesIn)
    {
        using HomeStage stage = Home($"StoryAt 3; Cat Rock Zero; GoldAt {gold}");
        Task<SceneObject> opening = stage.Get<PopupStack>().OpenAsync(Address.NewCatPopup);
        stage.TapUntil(() => opening.IsCompleted);
        var popup = Scenes.Find<NewCatPopup>()!;

        popup.Submit(popup);
        popup.Submit(popup);

        Assert.Equal((left, movesIn), (stage.Player.Wallet.Gold.Val, stage.Player.CatRepo.Has(CatType.Nerd)));
    }

    [Fact]
    public void A_second_cat_is_refused_before_it_is_paid_for()
    {
        using var log = new LogCapture();
        using HomeStage stage = Home("StoryAt 1; GoldAt 20");
        var flow = stage.Get<INewCatFlow>();
        int veiled = 0;

        flow.RunRegularAsync(CatType.Rock).Forget();
        flow.RunRegularAsync(CatType.Nerd, new Gold(5)).Forget();
        flow.RunPremiumAsync(CatType.Pirate, () => veiled++).Forget();

        Assert.Equal(2, log.Messages.Count(message => message.Contains("Already running - cat=Rock")));
        Assert.Equal((20, false, 1), (stage.Player.Wallet.Gold.Val, stage.Player.CatRepo.Has(CatType.Nerd), veiled));
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void The_cat_passes_into_its_room_on_the_same_frame_at_the_same_place_and_size(int width, int height)
    {
        using HomeStage stage = Home("StoryAt 1", width, height);
        var (tower, cameras) = (stage.Get<TowerActor>(), stage.Get<Cameras>());
        stage.Get<INewCatFlow>().RunRegularAsync(CatType.Rock).Forget();
        stage.TapUntil(() => tower.HasBox(CatType.Rock), _welcoming);

        UISwfPlayer shown = Scenes.Find<NewCatLongtake_CatGroup>()!.SceneObject.GetDown<UISwfPlayer>()!;
        CatActor cat = tower[CatType.Rock].CatActor;
        SwfView view = cat.AnimationController.SwfView;
        Assert.Equal((shown.CurrentSequence, shown.CurrentFrame), (view.sequence, view.currentFrame));
        foreach (Vector3 point in (Vector3[])[Vector3.Zero, new(1, 3, 0)])
        {
            Vector2 inPanel = cameras.UI.WorldToScreen(shown.Node.ToWorld(point * UISwfGraphic.PixelsPerUnit));
            Assert.InRange(Vector2.Distance(inPanel, cameras.World.WorldToScreen(cat.Node.ToWorld(point))), 0, 0.5f);
        }
    }

    [Fact]
    public void The_tower_fits_a_window_that_is_resized_while_a_cat_moves_in()
    {
        using HomeStage stage = Home("StoryAt 1", 1280, 720);
        Camera camera = stage.Get<Cameras>().World;
        stage.Get<INewCatFlow>().RunRegularAsync(CatType.Rock).Forget();
        stage.Walk("wait OpenLock");
        AssertFits(540, 960);

        stage.TapUntil(() => stage.Get<TowerActor>().HasBox(CatType.Rock), _welcoming);
        stage.Pass(seconds: 1.5);
        AssertFits(1280, 720);

        void AssertFits(int width, int height)
        {
            stage.Resize(width, height);
            stage.Pass(seconds: 0.1);
            Assert.Equal(camera.CalcRefOrthoSize(), camera.OrthographicSize, tolerance: 0.001f);
        }
    }

    [Fact]
    public void The_news_of_a_full_house_waits_until_the_cats_pencils_have_landed()
    {
        using HomeStage stage = Home("StoryAt 1");
        Task movingIn = stage.Get<INewCatFlow>().RunRegularAsync(CatType.Rock);
        stage.TapUntil(() => movingIn.IsCompleted, _welcoming);

        Assert.True(stage.Get<AchievementToastLock>());
        stage.Pass(seconds: 3);
        Assert.False(stage.Get<AchievementToastLock>());
    }

    [Fact]
    public void A_regular_cat_gets_its_room_whatever_happens() =>
        new FlowBreaker(stage => stage.Get<INewCatFlow>().RunRegularAsync(CatType.Rock), _welcoming)
        {
            WithTower = true,
            Player = () => Players.At("StoryAt 1"),
            Expect = stage => AssertMovedIn(stage, CatType.Rock),
        }.Run();

    [Fact]
    public void A_premium_cat_gets_its_room_whatever_happens_and_its_caller_is_told_once()
    {
        int veiled = 0;
        new FlowBreaker(MoveInAsync, _welcoming)
        {
            WithTower = true,
            Player = () => Players.At("StoryAt 1"),
            Expect = stage =>
            {
                AssertMovedIn(stage, CatType.Pirate);
                Assert.Equal(1, veiled);
            },
        }.Run();

        async Task MoveInAsync(HomeStage stage)
        {
            veiled = 0;
            stage.Player.CatRepo.AddNew(CatType.Pirate, GameDate.Today());
            using CatIntroGate spotlight = stage.Get<CatIntroGate>();
            await stage.Get<INewCatFlow>().RunPremiumAsync(CatType.Pirate, () => veiled++);
        }
    }

    static void AssertMovedIn(HomeStage stage, CatType cat)
    {
        if (BoxDefCache.Get(cat) is null) return;   // the load that failed was the room itself

        var tower = stage.Get<TowerActor>();
        Assert.Equal(cat, tower[1].CatType);
        Assert.Equal(TowerGeometry.CalculateBoxWorldY(2), tower.MoveInBox.Node.Position.Y, 0.01f);
        Assert.Equal(TowerGeometry.CalculateRoofWorldY(3), tower.SkinRoof.Position.Y, 0.01f);
        Assert.True(IsThere("MoveInBox/Lock"));
        Assert.False(IsThere("Fx_BoxOpenWithKey"));
    }
}
