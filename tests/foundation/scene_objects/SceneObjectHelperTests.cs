/*
 * Checks the helpers around scene objects: copying, inert copies, switch and destroy callbacks,
 * ordered initialisation, timed effects and component queries. The Workbench builds trees from
 * markup and moves time on, by single frames or by seconds. Much of the behaviour depends on when
 * something happens, so the tests record events in lists or look at the tree before and after a
 * step. Starter is the probe they share.
 */
using Lanternloft.Trials;

namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class SceneObjectHelperTests : IDisposable
{
    readonly Workbench _bench = new();

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void A_deactivated_copy_has_not_woken_and_needs_a_living_parent()
    {
        SceneObject original = new("Lamp"), parent = new("Room");
        original.Add<Starter>();

        SceneObject copy = Obj.InstantiateDeactivated(original, parent.Node);
        // The copy is inactive from the start, so its OnAwake has not run although the original is
        // active.
        Assert.Equal((true, false, false), (original.ActiveSelf, copy.ActiveSelf, copy.Get<Starter>()!.HasWoken));

        // The node is fetched while its owner still lives; the checks below need a reference to a
        // destroyed node, not a null.
        Node gone = parent.Node;
        parent.DestroyNow();
        var error = Assert.Throws<OperationCanceledException>(() => Obj.InstantiateDeactivated(original, gone));
        Assert.Equal("Lamp: the parent went away", error.Message);
        // The first copy was a child of the room and went with it, hence "DESTROYED".
        Assert.Equal(["Lamp", "DESTROYED", "null"], [original.SafeName(), copy.SafeName(), ((Node?)null).SafeName()]);
        Assert.Throws<OperationCanceledException>(gone.ThrowIfDestroyed);
    }

    [Fact]
    public void A_copy_in_place_stays_where_its_original_is_seen()
    {
        SceneObject original = new("Lamp"), shelf = new("Shelf");
        original.Node.SetLPosX(3);
        shelf.Node.SetLPosX(10);

        Assert.Equal(3, Obj.CopyInPlace(original, shelf.Node).Node.Position.X);
        // Instantiate keeps the local 3 below a shelf at 10, giving 13, while CopyInPlace keeps
        // the world position of 3.
        Assert.Equal(13, Obj.Instantiate(original, shelf.Node).Node.Position.X);
    }

    [Fact]
    public void An_inert_copy_keeps_only_the_look()
    {
        SceneObject original = _bench.Spawn("""
            <node>
              <Clickable/><SortingGroup/><Animator/><Starter isInert="true"/>
              <node active="false"><Starter/><SpriteRenderer/></node>
            </node>
            """);

        SceneObject copy = InertCopy.Instantiate(original, parent: null);

        List<Component> left = [];
        copy.GetAllDown(left);
        // Clickable goes, and so does the inner Starter, which is not marked inert, while the
        // outer one stays. The inactive child is searched as well.
        Assert.Equal(
            ["Node", "SortingGroup", "Animator", "Starter", "Node", "SpriteRenderer"],
            left.Select(component => component.GetType().Name));
        Assert.False(copy.ActiveSelf);
    }

    [Fact]
    public void Callbacks_tell_of_every_switch_and_of_the_end()
    {
        List<string> heard = [];
        SceneObject lamp = new("Lamp"), sleeper = new("Sleeper", lamp.Node, active: false);
        // The lamp is already on, so this subscription reports "on" at once, before OffAndOn adds
        // "off" and "on".
        lamp.SubscribeEnable(word => heard.Add($"{word}"), "on");
        DisableOneshot.Add(lamp, () => heard.Add("off"));
        sleeper.SubscribeDestroy(() => heard.Add("gone"));

        lamp.OffAndOn();
        Obj.DeactivateAndDestroy(lamp);
        heard.Add("frame");
        _bench.Step();

        // The disable callback is heard for both switch-offs. "frame" stands before "gone" because
        // destruction waits for the step, and the sleeper reports its end without ever having been
        // active.
        Assert.Equal(["on", "off", "on", "off", "frame", "gone"], heard);
    }

    [Fact]
    public void Initialisation_nodes_run_once_in_their_order_even_in_a_circle()
    {
        // The outer node targets B, and B targets the outer node again through "..", which closes
        // the circle.
        var first = _bench.Spawn<InitializationNode>("""
            <node>
              <InitializationNode targets="B Gone A"/>
              <node name="A"><Starter/></node>
              <node name="Gone"><Starter/></node>
              <node name="B"><InitializationNode targets=".. C"/><node name="C"><Starter/></node></node>
            </node>
            """, active: false);
        List<string> order = [];
        // The starters share one list, so their calls are recorded in a single order.
        foreach (Starter starter in first.Node.AuthoredShown<Starter>()) starter.Order = order;
        // Child 1 is "Gone"; its dead target must be skipped without stopping A after it.
        first.Node[1].SceneObject.DestroyNow();

        first.SetGOActive(true);
        first.Initialize();

        // B comes first and leads to C, its way back to the outer node being already under way;
        // then comes A. Activating and calling Initialize again adds nothing.
        Assert.Equal(["C", "A"], order);
    }

    [Fact]
    public void Effects_switch_off_and_destroy_themselves()
    {
        Node root = _bench.Spawn("""
            <node>
              <node><DeactivateAfterEnable delay="1"/></node>
              <node><DeactivateWhenDisabled/></node>
              <node><DestroyAfterCreate delay="1.25"/></node>
            </node>
            """).Node;

        _bench.Pass(0.5);
        // This restarts the delay of the first child, switches the second off for good, and leaves
        // the third's count from its creation untouched.
        root.GOOffAndOn();
        _bench.Pass(0.9);
        // At 1.4 seconds the third child is past its 1.25 and gone, while the first is only 0.9
        // into its restarted second.
        Assert.Equal([true, false], root.Select(child => child.IsGOActiveSelf()));

        _bench.Pass(0.2);
        Assert.False(root[0].IsGOActiveSelf());
    }

    [Fact]
    public void Queries_find_hosts_and_enabled_components_without_allocating()
    {
        SceneObject lamp = new("Lamp"), bulb = new("Bulb", lamp.Node, active: false);
        Starter off = lamp.Add<Starter>(starter => starter.Enabled = false), on = lamp.Add<Starter>();

        // The list belongs to a lent buffer, so it is read only inside the scope that gives it
        // back.
        using (CompBuf.GetEnabledComponents(lamp.Node, out List<IInitializable> enabled)) Assert.Equal([on], enabled);
        // RequireUpwards takes the first match even when it is disabled; the other query passes
        // over it to the enabled one.
        Assert.Equal((off, on), (bulb.Node.RequireUpwards<Starter>(), bulb.Node.NearestUpwardsEnabled<Starter>()));
        Assert.Equal((lamp, null), (on.HostObject(typeof(SceneObject)), on.HostObject(typeof(RectNode))));
        Assert.Throws<ArgumentOutOfRangeException>(() => Mesh.Empty.HostTransform());
        Assert.Equal(0, Allocations.Of(() => CompBuf.GetEnabledComponents(on, out List<Starter> _).Dispose()));
    }

    [Fact]
    public void A_volatile_effect_exists_only_while_it_is_wanted_and_shown()
    {
        var place = _bench.Template("Puff", "<node/>")
            .Spawn<VolatileFxBhv>("""<node><VolatileFxBhv address="Puff"/></node>""", active: false);

        using (place.ConsciousScope())
        {
            // The effect is wanted here but its place is still hidden, so nothing is created yet.
            Assert.Empty(place.Node);
            place.SetGOActive(true);
            place.SetConscious();
            // Asking again while it is already wanted must not create a second effect.
            Assert.Equal("Puff", Assert.Single(place.Node).Name);

            place.GOOffAndOn();
            // The step completes the removal of the effect that was hidden, leaving just one.
            _bench.Step();
            Assert.Single(place.Node);
        }

        // Leaving the scope ends the wish, and the effect is gone after this step although its
        // place is still shown.
        _bench.Step();
        Assert.Empty(place.Node);
    }

    /// <summary>
    /// Records whether it woke and, through Order, when it was initialised; IsInert can be set from
    /// markup to let it stay in inert copies.
    /// </summary>
    sealed class Starter : Component, IInitializable, IConditionalInertView
    {
        [TemplateField] public bool IsInert { get; set; }

        public bool HasWoken { get; private set; }

        public List<string> Order { get; set; } = [];

        public void Initialize() => Order.Add(Name);

        protected override void OnAwake() => HasWoken = true;
    }
}
