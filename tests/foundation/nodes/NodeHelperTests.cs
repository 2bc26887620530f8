/*
 * Checks the helpers that create, destroy, find, place and measure nodes. Each test works below a
 * fresh UI-layer root and disposes the frame driver at its end. The geometry tests give the root
 * or the cameras simple sizes, so that the expected numbers can be worked out by hand.
 */
namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class NodeHelperTests : IDisposable
{
    readonly Frames _frames = new();
    readonly RectNode _root = new SceneObject("Root", rect: true) { Layer = Layers.UI }.Rect!;

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void A_new_child_wakes_in_place_with_all_its_components()
    {
        Node child = _root.NewChild("Child", typeof(Witness), typeof(CanvasGroup));

        // Witness writes one entry each time it is enabled. A single "Root True" shows that the
        // parent was set and that CanvasGroup, though listed after Witness, was already there when
        // it woke.
        Assert.Equal(["Root True"], child.SceneObject.Get<Witness>()!.Seen);
        Assert.Equal((true, Layers.UI), (child is RectNode, child.SceneObject.Layer));
    }

    [Fact]
    public void Children_are_destroyed_from_the_last_to_the_first()
    {
        List<string> gone = [];
        foreach (string name in (string[])["a", "b", "c", "b"])
            _root.NewChild(name).SceneObject.SubscribeDestroy(() => gone.Add(name));

        _root.DestroyChildrenWithName("b");
        // Stepping here completes a destruction that waits for the frame, so the two named "b" are
        // recorded before the others go.
        _frames.Step();
        _root.DestroyAllChildren();
        _frames.Step();

        // Of the remaining a and c, c comes first because it is the later child.
        Assert.Equal(["b", "b", "c", "a"], gone);
    }

    [Fact]
    public void Relatives_are_found_along_the_tree()
    {
        using var log = new LogCapture();
        Node arm = _root.NewChild("Arm"), hand = arm.NewChild("Hand"), leg = _root.NewChild("Leg");
        Node stranger = new SceneObject("Stranger").Node;

        // A node counts as its own ancestor, so arm and hand meet at arm; nodes of separate trees
        // have no common ancestor and give null.
        Assert.Equal([_root, arm, null], [hand.CommonAncestor(leg), arm.CommonAncestor(hand), hand.CommonAncestor(stranger)]);
        // ClimbBefore returns the node just below the given ancestor on the way up: arm, for hand
        // below the root. It gives null when the target is not above the start, and the start
        // itself when both are the same.
        Assert.Equal([arm, null, _root], [hand.ClimbBefore(_root), hand.ClimbBefore(leg), _root.ClimbBefore(_root)]);
        log.AssertOnly("t is root");

        _root.SetGOActive(false);
        arm.SetGOActive(false);
        // The root is listed although it is switched off itself, but arm is left out together with
        // hand below it.
        Assert.Equal([_root, leg], _root.AuthoredShown<Node>());
    }

    [Fact]
    public void A_placement_changes_only_what_it_names()
    {
        _root.SizeDelta = new(100, 60);
        RectNode cover = _root.NewChild("Cover");
        (cover.AnchoredPosition, cover.LocalScale) = (new(3, 4), new(5, 6, 7));

        cover.Expand();
        cover.SetAnchorMinX(0.25f);
        // The anchors now span x from 0.25 to 1 and y from 0 to 1 of a 100 × 60 parent, which
        // makes 75 × 60.
        Assert.Equal((new(3, 4), new(75, 60)), (cover.AnchoredPosition, cover.LocalRect.Size));

        cover.SetAnchorYBoth(0.5f);
        cover.SetScaleXY(2);
        // Each setter keeps the other axes: the x anchors stay at 0.25 and 1, and the z scale
        // stays 7.
        Assert.Equal((new(0.25f, 0.5f), new(1, 0.5f), new(2, 2, 7)), (cover.AnchorMin, cover.AnchorMax, cover.LocalScale));

        cover.SetSizeDeltaHuge();
        cover.SetScale0();
        // SetScale0 clears only x and y; z becomes 1, not 0 and not the earlier 7.
        Assert.Equal((Vector3.Zero, new(5000), Vector3.UnitZ), (cover.LocalPosition, cover.LocalRect.Size, cover.LocalScale));
    }

    [Fact]
    public void A_builder_makes_rectangles_on_request_and_adds_each_component_once()
    {
        var room = new SceneObjectBuilder(new SceneObject("Room"));

        SceneObjectBuilder sign = room.New("Sign", typeof(CanvasGroup), typeof(RectNode));

        Assert.Same(room.Node, sign.RectNode.Parent);
        Assert.Same(sign.SceneObject.Get<CanvasGroup>(), sign.Component<CanvasGroup>());
        // Without RectNode among its types the object gets a plain node, and asking for the
        // rectangle throws instead of returning null.
        Assert.Throws<InvalidCastException>(() => room.New("Plain").RectNode);
    }

    [Fact]
    public void A_world_rectangle_is_the_box_around_the_turned_corners()
    {
        _root.SizeDelta = new(100, 60);
        RectNode band = _root.NewChild("Band");
        band.StretchAtBottom(10);
        // The root reaches from -50 to 50 and from -30 to 30, so a band 10 high along its bottom
        // starts at (-50, -30).
        Assert.Equal(new(-50, -30, 100, 10), band.WorldRect());

        _root.SetRot(90);
        RectF turned = band.WorldRect();
        // A quarter turn takes (x, y) to (-y, x). The band's y from -30 to -20 becomes x from 20
        // to 30, and its x becomes y from -50 to 50. Rounding removes the small error of the turn.
        Assert.Equal((new(20, -50), new(10, 100)), (Vector2.Round(turned.Min), Vector2.Round(turned.Size)));
    }

    [Fact]
    public void A_world_point_is_carried_to_where_the_screens_camera_shows_it()
    {
        Camera world = _root.NewChild<Camera>("World"), ui = _root.NewChild<Camera>("UI");
        (world.OrthographicSize, ui.OrthographicSize) = (10, 1000);
        world.Node.SetWPosY(20);
        var scheme = new InstallScheme();
        scheme.Bind(world, CameraIds.World);
        scheme.Bind(ui, CameraIds.UI);

        Vector2 onScreen = scheme.Build(null, out _).Instantiate<Cameras>().WorldToHUD(new(1, 25));

        // The point lies (1, 5) from the world camera at y 20, which is 0.1 and 0.5 of its half
        // height 10. The same shares of the UI camera's 1000 give (100, 500).
        Assert.Equal(new(100, 500), Vector2.Round(onScreen));
    }

    sealed class Witness : Component
    {
        public List<string> Seen { get; } = [];

        protected override void OnEnable() => Seen.Add($"{Node.Parent?.Name} {this.HasComponent<CanvasGroup>()}");
    }
}
