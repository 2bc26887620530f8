using Lanternloft.Cmd;
using Lanternloft.Content;
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.Tower;

[Collection(typeof(SharedState))]
public sealed class TowerCatTests : IDisposable
{
    readonly TowerStage _stage = new(TowerStage.Furnished);

    CatActor Cat => _stage.Box.CatActor;

    TesselController Seating => _stage.Box.CatController;

    TesselAnchorCollection Anchors => _stage.Box.BoxDef.CatAnchors;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_cat_sits_on_the_floor_of_a_bare_room_and_moves_onto_new_furniture_that_has_a_seat()
    {
        BoxActor box = _stage.Box;
        var pieces = box.Interiors.Select((_, i) => (InteriorIndex)i).ToLookup(i => Anchors.CollectInteriorAnchors(i).Any());
        Seating.ResetActiveInteriors(default);
        Seating.ResetPossibleAnchorsAndReattachToRandomAnchor();

        box.ActivateInterior(pieces[false].First(), tryAttachCat: true);
        Assert.Equal(Anchors.Anchors[^1].Position, Cat.Node.LocalPosition);

        box.ActivateInterior(pieces[true].Last(), tryAttachCat: true);
        Assert.Equal(pieces[true].Last(), Anchors.GetInteriorIndexOfAnchor(Seating.CurrentAnchor.Index));
        Assert.Equal(Seating.CurrentAnchor.Position, Cat.Node.LocalPosition);
    }

    [Fact]
    public void A_tapped_cat_keeps_to_its_piece_in_a_pose_that_fits_and_ends_facing_as_its_seat_does()
    {
        InteriorIndex piece = Anchors.GetInteriorIndexOfAnchor(Seating.CurrentAnchor.Index);
        for (int tap = 0; tap < 4; tap++)
        {
            _stage.TapWorld(Cat.Position + Vector2.UnitY);

            Assert.InRange(Cat.Node.LocalScale.Y, 0.94f, 0.9999f);
            Assert.Equal(piece, Anchors.GetInteriorIndexOfAnchor(Seating.CurrentAnchor.Index));
            Assert.True(Seating.CurrentAnchor.PossiblePoses.ToBitField()[(int)Cat.AnimationController.Pose]);
        }

        _stage.Pass(0.3);
        Assert.Equal(new Vector3(Seating.CurrentAnchor.FlipX ? -1 : 1, 1, 1), Cat.Node.LocalScale);
    }

    [Theory]
    [InlineData(-4)]
    [InlineData(4)]
    public void What_a_cat_says_stays_clear_of_the_keys_at_the_sides(float x)
    {
        Cat.Node.SetWPosXY(new(x, Cat.Position.Y));
        _stage.Get<CatBubbleManager>().Say(_stage.Box.CatType, TextForm.Literal("Nearly the minute before supper."), 5);
        _stage.Pass(1);

        SceneObject canvas = _stage.Get<HomeWorld>().WorldCanvas.SceneObject;
        SpeechBubble bubble = canvas.GetDown<BubbleInView>(Search.Active)!.SceneObject.Get<SpeechBubble>()!;
        (float low, float high) = bubble.BodySpan(bubble.Slide);
        (float tip, float scale) = (bubble.Node.Position.X, bubble.Node.WorldScale.X);
        Assert.InRange(tip + low * scale, -6.6f, 6.6f);
        Assert.InRange(tip + high * scale, -6.6f, 6.6f);
    }

    [Theory]
    [InlineData(CatBubbleUsage.CatRelationshipMax, "Balloon", 5.7f)]
    [InlineData(CatBubbleUsage.CatRelationshipMax, "Balloon", -5.7f)]
    [InlineData(CatBubbleUsage.MissionReqm, "Float", 5.7f)]
    [InlineData(CatBubbleUsage.MissionReqm, "Float", -5.7f)]
    public void What_a_cat_offers_or_wishes_for_stays_clear_of_them_too(CatBubbleUsage usage, string part, float x)
    {
        Cat.Node.SetWPosXY(new(x, Cat.Position.Y));
        Cat.Node.LocalScale = new(-MathF.Sign(x), 1, 1);
        var bubbles = _stage.Get<CatBubbleManager>();
        foreach (CatBubbleUsage other in Enum.GetValues<CatBubbleUsage>()) bubbles.TryRemove(_stage.Box.CatType, other);
        _stage.Pass(3);
        bubbles.Reserve(_stage.Box.CatType, usage);
        _stage.Pass(1);

        Node bubble = _stage.Get<HomeWorld>().WorldCanvas.Node.FindDeep($"{_stage.Box.CatType}Bubbles")!.FindDeep(part)!;
        Assert.InRange(MathF.Abs(bubble.Position.X), 0, 5.3f);
    }

    [Fact]
    public void Cats_change_seats_while_the_home_is_hidden_unless_they_are_pinned()
    {
        using (_stage.Get<CatAnchorShuffleFlag>().Pin()) Assert.Equal(1, SeatsOverManyReturns());
        Assert.True(SeatsOverManyReturns() > 1);

        int SeatsOverManyReturns() => Enumerable.Range(0, 30).Select(_ =>
        {
            _stage.Get<HomeVisibilitySwitch>().Hide().Dispose();
            return Seating.CurrentAnchor;
        }).Distinct().Count();
    }

    [Fact]
    public void Hidden_cats_come_back_with_the_last_hold_but_one_that_is_out_stays_away()
    {
        CatActorHideFlag flag = _stage.Get<CatActorHideFlag>();
        BoxActor away = _stage.Tower[1];
        Hold first = flag.Hide(), second = flag.Hide();
        _stage.Player.LanternWorld.GoOut(away.CatType, new(VenueId.Cafe, Chrono.Now().AddSec(300)));
        _stage.Tower.SetOut(away.CatType, VenueId.Cafe, catsHidden: true);

        first.Dispose();
        _stage.Pass(0.3);
        Assert.DoesNotContain(_stage.Tower.Cats, cat => cat.IsGOActiveSelf());
        Assert.True(_stage.Get<BubbleDeactivate>().IsOn);

        second.Dispose();
        _stage.Pass(0.3);
        Assert.Equal([true, false, true], _stage.Tower.Cats.Select(cat => cat.IsGOActiveSelf()));
        Assert.False(_stage.Get<BubbleDeactivate>().IsOn);
        _stage.StepUntil(() => away.ShownSign is not null);

        away.SetHome(catsHidden: false);
        Assert.Equal((true, null), (away.CatActor.IsGOActiveSelf(), away.ShownSign));
    }

    [Fact]
    public void A_cat_that_is_called_back_in_the_middle_of_its_fade_stays()
    {
        using (_stage.Get<CatActorHideFlag>().Hide()) _stage.Step(3);
        _stage.Pass(0.4);

        Assert.Equal((true, 1), (Cat.IsGOActiveSelf(), Cat.AnimationController.Alpha));
    }

    [Fact]
    public void A_scene_seats_a_cat_anywhere_and_the_close_up_follows_its_head()
    {
        var executor = new CatCommandExecutor(_stage.Tower);
        foreach (TesselAnchorDef seat in Anchors.Anchors)
        {
            Attach(CatAnchorLocator.CreateFixed((byte)seat.Index, CatPoseType.Lie));
            float headX = seat.FlipX ? -0.9f : 0.9f;
            Assert.Equal(seat.Position.X + headX, _stage.Get<ICatFramer>().Frame(Cat.Type).Focus.X, 0.001f);

            Attach(CatAnchorLocator.CreateRandom());
            Assert.True(Anchors.IsScenarioAnchor(Seating.CurrentAnchor.Index));
            Assert.NotEqual(CatPoseType.Bindoong, Cat.AnimationController.Pose);
            if (Anchors.IsScenarioAnchor(seat.Index)) Assert.Equal(seat, Seating.CurrentAnchor);
        }
        Assert.Throws<ArgumentOutOfRangeException>(
            "command", () => { _ = executor.ExecuteAsync(ScreenDimEnd.Instance, default); });

        void Attach(CatAnchorLocator locator) => _stage.Finish(executor.ExecuteAsync(new CatAttach(Cat.Type, locator), default));
    }
}
