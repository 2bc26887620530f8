using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class RoofTests
{
    static readonly RoofCatPace _brisk = new(Patience: new(1, 1), Away: new(0.5f, 0.5f), Stay: new(0.5f, 0.5f));

    static void LookAt(HomeStage stage, float aboveRoof) =>
        stage.Get<WorldCamera>().Camera.Node.SetWPosY(stage.Get<TowerActor>().Roof.Position.Y + aboveRoof);

    static RoofCatSeats SeatsOf(HomeStage stage) => RoofCatSeats.Of(stage.Get<TowerActor>().SkinRoof);

    static HomeStage WatchingTheRoof()
    {
        UserData player = Players.At("TutorialDone true");
        foreach (CatType cat in CatUtils.RegularsOrdered.Take(6)) player.CatRepo.DebugAddCat(cat);
        var stage = HomeStage.WithTower(player);
        stage.Step(10);
        stage.Get<RoofCatDaemon>().Pace = _brisk;
        stage.Get<Cameraman>().WalkAsync(stage.Get<TowerActor>().Roof.Position.Y, new(CameraMove.Travel, 0.05f)).Forget();
        return stage;
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 1, 1)]
    [InlineData(2, 1, 1)]
    [InlineData(3, 1, 2)]
    [InlineData(12, 1, 3)]
    public void A_sample_has_up_to_three_of_the_cats(int owned, int least, int most)
    {
        var cats = new CatRepo(CatUtils.All.Take(owned).Select(cat => CatModel.New(cat, default)));
        CatMask[] samples = [.. Enumerable.Range(0, 400).Select(_ => RoofCats.Sample(cats))];

        Assert.Equal((least, most), (samples.Min(mask => mask.Count), samples.Max(mask => mask.Count)));
        Assert.All(samples, mask => Assert.True(cats.Mask.Contains(mask)));
    }

    [Fact]
    public void A_cat_pops_up_after_its_lead_and_one_that_is_called_back_before_never_shows()
    {
        using var stage = HomeStage.WithTower();
        Node roof = stage.Get<TowerActor>().SkinRoof;
        var (seats, cat) = (SeatsOf(stage), new CatMask(CatType.Normal));

        Assert.Equal(0.9f, RoofCats.Show(cat, roof, lead: 0.5f, stagger: 9));
        stage.Pass(0.4);
        Assert.Equal(0, RoofCats.Hide(roof));
        stage.Pass(0.3);
        Assert.False(seats.Shows(0));

        RoofCats.Show(cat, roof, lead: 0, stagger: 0);
        stage.Pass(0.2);
        float gone = RoofCats.Hide(roof);
        Assert.Equal((default(CatMask), cat), (seats.Out, seats.Showing));
        stage.Pass(gone + 0.05);
        Assert.True(seats.Showing.None());
    }

    [Fact]
    public void Only_cats_whose_rooms_are_far_below_visit_the_roof_and_they_take_turns()
    {
        using HomeStage stage = WatchingTheRoof();
        var (daemon, cats) = (stage.Get<RoofCatDaemon>(), stage.Player.CatRepo);
        stage.Pass(1.2);
        Assert.True(daemon.Out.None());

        CatMask seen = default;
        for (int i = 0; i < 40; i++, stage.Pass(0.1)) seen |= daemon.Out;
        Assert.True(seen.Contains(new CatMask(cats[0].Type, cats[1].Type, cats[2].Type)));
        Assert.False(seen[cats[4].Type] || seen[cats[5].Type]);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(-40, false)]
    public void When_the_camera_moves_visitors_duck_or_are_simply_gone_if_unseen(float aboveRoof, bool ducks)
    {
        using HomeStage stage = WatchingTheRoof();
        stage.StepUntil(() => stage.Get<RoofCatDaemon>().Out.Any());
        stage.Pass(0.1);

        using Hold still = stage.Get<CameraUpdateLock>().Pause();
        LookAt(stage, aboveRoof);
        stage.Step();
        Assert.Equal((false, ducks), (SeatsOf(stage).Out.Any(), SeatsOf(stage).Showing.Any()));
    }

    [Fact]
    public void The_sled_rides_for_one_who_looks_high_above_the_winter_roof_and_then_rests()
    {
        using var stage = HomeStage.WithTower(Players.At("TutorialDone true"), width: 720);
        stage.Get<GamePref>().TowerSkin = TowerSkinKey.Winter;
        stage.Finish(stage.Get<IHomeBuilder>().BuildAndEnterAsync(stage.Scopes.App, stage.Get<UserState>(), HomeEntryKind.Quick));
        SceneObject sled = Scenes.Find<WinterSledController>()!.Node.First(child => child.Name == "Sled").SceneObject;
        using Hold still = stage.Get<CameraUpdateLock>().Pause();

        bool RidesAfter(double seconds, float aboveRoof)
        {
            LookAt(stage, aboveRoof);
            stage.Step((int)(seconds * 4), seconds: 0.25);
            return sled.ActiveSelf;
        }

        Assert.False(RidesAfter(6, aboveRoof: 6.4f));
        Assert.True(RidesAfter(0.5, aboveRoof: 6.51f));
        Assert.True(RidesAfter(11, aboveRoof: 0));
        Assert.False(RidesAfter(30, aboveRoof: 9));
        Assert.True(RidesAfter(2, aboveRoof: 9));
    }
}
