using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Tests.Tower;

[Collection(typeof(SharedState))]
public sealed class TowerActorTests : IDisposable
{
    readonly TowerStage _stage = new();

    TowerActor Tower => _stage.Tower;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Rooms_show_what_their_cats_own_and_the_move_in_box_and_the_roof_lie_on_top()
    {
        Assert.Equal(_stage.Player.CatRepo.Select(cat => cat.Type), Tower.Select(box => box.CatType));
        foreach (BoxActor box in Tower)
        {
            InteriorInven owned = _stage.Player.CatRepo[box.CatType].InteriorInven;
            Assert.All(box.Interiors, (piece, i) => Assert.Equal(owned.Owns((InteriorIndex)i), piece.IsGOActiveSelf()));
            Assert.DoesNotContain(box.Treasures, treasure => treasure.IsGOActiveSelf());
        }
        Assert.Equal(31.36f, Tower.MoveInBox.Node.LocalPosition.Y, 0.001f);
        Assert.Equal(35.84f, Tower.Node.ToLocal(Tower.SkinRoof.Position).Y, 0.001f);

        CatModel newcomer = _stage.Player.CatRepo.DebugAddCat(CatUtils.All[^1]);
        BoxActor top = Tower.AddNewBoxOnTop(BoxDefCache.Get(newcomer.Type)!, newcomer);

        Assert.Same(top, Tower[newcomer.Type]);
        Assert.Equal(TowerGeometry.CalculateBoxWorldY(3), top.WPos.Y, 0.001f);
        Assert.Equal(new Vector3(0, -2.97f, 0.55f), top.CatActor.Node.LocalPosition);
    }

    [Fact]
    public void Heights_beyond_the_tower_find_its_nearest_room_but_no_cats()
    {
        float middle = Tower[1].WPos.Y;

        Assert.Same(Tower[0], Tower.GetNearestBox(-500));
        Assert.Same(Tower[2], Tower.GetNearestBox(500));
        Assert.Same(Tower[1], Tower.GetRandomBoxInRange(middle, floorPadding: 0));
        Assert.Equal(3, Enumerable.Range(0, 100).Select(_ => Tower.GetRandomBoxInRange(middle, 9)).Distinct().Count());
        Assert.Equal(default, Tower.CatsBetween(100, 200));
        Assert.Equal(new CatMask(Tower[1].CatType), Tower.CatsBetween(middle - 4, middle + 4));
        Assert.Equal(Tower.BoxMask, Tower.CatsBetween(-500, 500));
    }

    [Fact]
    public void A_hidden_home_takes_its_roof_and_its_lobby_along()
    {
        HomeWorld world = _stage.Get<HomeWorld>();
        Node[] parts = [Tower.Node, Tower.SkinRoof, world.Lobby, world.WorldCanvas.Node];

        using (_stage.Get<HomeVisibilitySwitch>().Hide())
            Assert.DoesNotContain(parts, part => part.SceneObject.ActiveInHierarchy);

        Assert.All(parts, part => Assert.True(part.SceneObject.ActiveInHierarchy));
    }

    [Fact]
    public void Covers_veil_all_rooms_but_one_and_go_again()
    {
        BoxCoverMgr covers = _stage.Get<BoxCoverMgr>();
        covers.Sync(Tower);
        covers.Sync(Tower);

        covers.UncoverOnlyOneBox(Tower[1].CatType);
        _stage.Pass(0.3);
        Assert.Equal([(Tower[0].WPos.Y, 0.76f), (Tower[2].WPos.Y, 0.76f)], Shown());

        covers.UncoverAllBoxes();
        _stage.Pass(0.2);
        Assert.Empty(Shown());

        IEnumerable<(float, float)> Shown() =>
            from cover in _stage.Get<HomeWorld>().BoxCoverRoot
            where cover.IsGOActiveSelf()
            select (cover.Position.Y, cover.SceneObject.Get<SpriteRenderer>()!.Color.A);
    }

    [Fact]
    public void A_bush_that_is_tapped_twice_sheds_leaves_and_returns_to_its_size()
    {
        Node bush = _stage.Get<HomeWorld>().Lobby.FindDeep("BushLeft")!;

        _stage.TapWorld(bush.Position.XY() + new Vector2(1, 2));
        _stage.TapWorld(bush.Position.XY() + new Vector2(1, 2));
        _stage.StepUntil(() => bush.SceneObject.GetDown<ParticleSystem>() is { Particles.Length: 12 });

        _stage.Pass(0.8);
        Assert.Equal(Vector3.One, bush.LocalScale);
    }

    [Fact]
    public void The_entrance_opens_in_two_steps_and_keeps_its_stage_while_the_home_is_hidden()
    {
        var entrance = Scenes.Find<OtherlandEntrance>()!;
        SceneObject statue = entrance.Node.FindDeep("Statue")!.SceneObject;
        SceneObject beyond = entrance.Node.FindDeep("Beyond")!.SceneObject;

        _stage.Finish(entrance.PlayHidingToObstructingAsync());
        _stage.Get<HomeVisibilitySwitch>().Hide().Dispose();
        _stage.Step();
        Assert.Equal((true, false), (statue.ActiveSelf, beyond.ActiveSelf));

        _stage.Finish(entrance.PlayObstructingToOpenAsync());
        _stage.Step(2);
        Assert.Equal((false, true), (statue.ActiveSelf, beyond.ActiveSelf));
        Assert.Null(entrance.SceneObject.GetDown<ParticleSystem>());
    }
}
