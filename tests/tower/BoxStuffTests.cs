using Lanternloft.GameRules;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Tests.Tower;

[Collection(typeof(SharedState))]
public sealed class BoxStuffTests
{
    [Fact]
    public void An_outline_shades_the_room_in_the_shape_of_its_piece_and_goes_with_its_texture()
    {
        using var stage = new TowerStage();
        BoxStuffOutlineManager outlines = stage.Get<BoxStuffOutlineManager>();
        BoxActor box = stage.Tower[2];
        var key = new TreasureKey(box.CatType, TreasureIndex.First);
        stage.LookAt(box.WPos.Y);
        stage.Get<CatActorHideFlag>().Hide();
        stage.Pass(0.2);
        Vector2 spot = stage.Camera.WorldToScreen(PointOn(box, key).To3());
        Color32 bare = stage.Look()[(int)spot.X, (int)spot.Y];

        outlines.Add(key);
        outlines.Add(key);
        BoxStuffOutline outline = OutlineOf(stage, key);
        stage.StepUntil(() => outline.Node.ChildCount == 2);
        Assert.NotEqual(bare, stage.Look()[(int)spot.X, (int)spot.Y]);

        outlines.TryRemovePlaced(key);
        stage.Pass(0.1);
        Vector3 center = outline.Node.ToWorld(box.BoxDef[key].CenterPosition.To3());
        Assert.True(Vector3.Distance(box.StuffCenter(key), center) < 0.001f);

        stage.Pass(0.2);
        Assert.True(outline.Shape.IsDestroyed);
        Assert.Null(outlines.TryRemoveWithFade(key, 1));
    }

    [Fact]
    public void Treasure_outlines_stay_hidden_while_they_are_held_down_or_another_is_isolated()
    {
        using var stage = new TowerStage();
        BoxStuffOutlineManager outlines = stage.Get<BoxStuffOutlineManager>();
        BoxStuffKey treasure = new TreasureKey(stage.Box.CatType, TreasureIndex.First);
        BoxStuffKey piece = new InteriorKey(stage.Tower[2].CatType, InteriorIndex.First);

        using (outlines.HideTreasures())
        {
            outlines.Add(treasure);
            outlines.Add(piece);
            outlines.ShowAllWithFade(0.1f);
            Assert.Equal((false, true), Shown());
            outlines.Isolate(piece);
        }
        Assert.Equal((false, true), Shown());

        outlines.ShowAllWithFade(0.1f);
        Assert.Equal((true, true), Shown());

        using (outlines.HideTreasures()) stage.Step(3);
        Assert.Equal((true, true), Shown());

        (bool, bool) Shown()
        {
            stage.Pass(0.4);
            return (IsShown(treasure), IsShown(piece));
        }

        bool IsShown(BoxStuffKey key) => OutlineOf(stage, key) is { IsActive: true, Opacity: 1 };
    }

    [Fact]
    public void Outlines_that_were_never_seen_leave_no_texture_when_the_home_closes()
    {
        using var stage = new TowerStage();
        var key = new TreasureKey(stage.Box.CatType, TreasureIndex.First);
        stage.Get<BoxStuffOutlineManager>().Hide();
        stage.Get<BoxStuffOutlineManager>().Add(key);
        RenderTexture shape = OutlineOf(stage, key).Shape;

        stage.Scopes.CloseHome();
        stage.Step(3);

        Assert.True(shape.IsDestroyed);
    }

    [Fact]
    public void After_the_dots_have_failed_to_load_the_next_outline_gets_its_line()
    {
        using var stage = new TowerStage();
        using var log = new LogCapture();
        BoxStuffOutlineManager outlines = stage.Get<BoxStuffOutlineManager>();
        BoxStuffKey first = new TreasureKey(stage.Box.CatType, TreasureIndex.First);
        BoxStuffKey next = new TreasureKey(stage.Tower[2].CatType, TreasureIndex.First);

        AssetOp.Fault = asset => asset == nameof(Address.InteriorDottedOutline) ? new InvalidDataException("Torn.") : null;
        using (new Undo(() => AssetOp.Fault = null))
        {
            outlines.Add(first);
            stage.StepUntil(() => log.Messages.Any());
        }
        outlines.Add(next);

        stage.StepUntil(() => OutlineOf(stage, next).Node.ChildCount == 2);
        Assert.Equal(1, OutlineOf(stage, first).Node.ChildCount);
    }

    [Fact]
    public void A_tap_wobbles_the_foremost_piece_alone()
    {
        using var stage = new TowerStage(TowerStage.Furnished);
        BoxStuffTapResolver resolver = stage.Get<BoxStuffTapResolver>();
        BoxActor box = stage.Box;
        var overlaps =
            from i in Enumerable.Range(0, box.Interiors.Count)
            let point = PointOn(box, new InteriorKey(box.CatType, (InteriorIndex)i))
            let front = resolver.ShownAt(box, point, inFront: null)!.Value
            where front != (InteriorIndex)i
            select (Behind: (InteriorIndex)i, Front: front, Point: point);
        var (behind, foremost, at) = overlaps.First();
        Assert.True(box.GetInterior(foremost).Position.Z <= box.GetInterior(behind).Position.Z);
        Assert.Equal(behind, resolver.ShownAt(box, at, inFront: behind));

        resolver.Tap(at);
        stage.Step(4);
        Assert.Equal([box.GetInterior(foremost)], box.Interiors.Where(IsWobbling));

        resolver.Tap(at);
        stage.Pass(0.7);
        Assert.DoesNotContain(box.Interiors, IsWobbling);
    }

    [Fact]
    public void A_tapped_treasure_sparkles_once_however_often_it_is_tapped()
    {
        using var stage = new TowerStage(TowerStage.Furnished);
        stage.Get<CatActorHideFlag>().Hide();
        stage.Pass(0.2);
        Vector2 point = PointOn(stage.Box, new TreasureKey(stage.Box.CatType, TreasureIndex.First));
        B.TemplateSync(Address.TreasurePlaceFx);

        stage.TapWorld(point);
        stage.TapWorld(point);
        stage.Step(5);

        Assert.Single(stage.Get<HomeWorld>().Node, child => child.Name == nameof(Address.TreasurePlaceFx));
    }

    [Fact]
    public void A_thrown_piece_lands_on_its_place_as_large_as_it_is_there()
    {
        using var stage = new TowerStage();
        BoxActor box = stage.Box;
        var key = new InteriorKey(box.CatType, InteriorIndex.First);
        Cameras cameras = stage.Get<Cameras>();
        var zoom = PlacementZoom.In(stage.Get<Cameraman>(), box);
        stage.Step(2);
        Node control = StuffPlacer.InstantiateControl(key, stage.Add<CanvasGroup>(100, 100).Node, size: 300);
        int landings = 0;

        stage.Finish(StuffPlacer.PlaceAsync(control, key, cameras, box.GetStuff(key), 1, playJumpSfx: true, () => landings++));
        stage.Step(3);

        Vector2 center = control.ToWorld(box.BoxDef[key].CenterPosition.To3()).XY();
        Assert.True(Vector2.Distance(cameras.WorldToHUD(box.StuffCenter(key).XY()), center) < 0.01f);
        Assert.Equal(1, landings);

        zoom.Out();
        stage.Pass(PlacementZoom.OutSec + 0.1);
        Assert.Equal(CameraSize.Home.Resolve(stage.Camera), stage.Camera.OrthographicSize, 0.001f);
    }

    [Theory]
    [InlineData(0, 0, 8)]
    [InlineData(1, 1, 8)]
    [InlineData(3, 4, 3.438)]
    public void A_long_piece_sways_by_a_smaller_angle(float halfWidth, float drop, float degrees) =>
        Assert.Equal(degrees, StuffPlacer.SwayDegrees(new(new(-halfWidth, -drop), new(2 * halfWidth, drop))), 0.001f);

    static bool IsWobbling(Node piece) => piece.LocalScale != Vector3.One || piece.LocalEuler != Vector3.Zero;

    static Vector2 PointOn(BoxActor box, BoxStuffKey key) =>
        box.GetStuff(key).Position.XY() + box.BoxDef[key].HitRects.MaxBy(rect => rect.Width * rect.Height).Center;

    static BoxStuffOutline OutlineOf(TowerStage stage, BoxStuffKey key) =>
        stage.Tower.Node.FindChild("Outlines")!.Single(child => child.Name == $"Outline{key}")
            .SceneObject.Get<BoxStuffOutline>()!;
}
