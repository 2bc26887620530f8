using Lanternloft.Trials;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class AnimatorTests : IDisposable
{
    const string Graph = """
        <graph>
          <state name="Idle"/>
          <state name="Jump" next="Land">
            <node><Puppet x="0 0, 1 100 Linear"/></node>
            <event time="1" call="Hear" text="top"/>
          </state>
          <state name="Land" clip="Fall"/>
          <state name="Lean"><node angle="0 10"><Puppet y="0 20"/></node></state>
          <transition from="Idle Land" to="Jump" trigger="Go"/>
          <transition from="Land" to="Idle" trigger="Rest" after="1"/>
          <transition to="Lean" trigger="Lean" blend="1"/>
          <transition from="Lean" to="Idle" trigger="Rest" blend="1"/>
          <layer>
            <state name="Straight"/>
            <state name="Flipped"><node><Puppet y="0 -1"/></node></state>
            <state name="Glad"><node><Puppet feels="0 Glad"/></node></state>
            <transition to="Flipped" trigger="Flip"/>
            <transition to="Glad" trigger="Go"/>
          </layer>
        </graph>
        """;

    const string Fall = """<clip><node><Puppet x="0 100, 2 0 Linear"/></node><event time="0" call="Hear" text="fall"/></clip>""";

    readonly Workbench _bench = new();
    readonly Animator _animator;
    readonly Puppet _puppet;

    public AnimatorTests()
    {
        _animator = _bench.Clip("Moves", Graph)
            .Clip("Fall", Fall)
            .Spawn<Animator>("""<node angle="-10"><Animator graph="Moves"/><Puppet x="7" y="10"/></node>""");
        _puppet = _animator.SceneObject.Get<Puppet>()!;
    }

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void A_state_that_ends_hands_its_spare_time_to_the_next()
    {
        _animator.SetTrigger("Go");
        _animator.Advance(1.5f);

        AssertIn("Land");
        Assert.Equal((75, 0.25f, 0.5f, 2), (_puppet.X, _animator.StateTime(), _animator.Time, _animator.ClipLength()));
        Assert.Equal(["top", "fall"], _puppet.Heard);

        _animator.Advance(5);
        Assert.Equal((0, 2.75f), (_puppet.X, _animator.StateTime()));
    }

    [Fact]
    public void A_trigger_waits_for_its_transition_and_is_used_up_by_it()
    {
        _animator.Play("Jump");
        _animator.SetTrigger("Rest");
        _animator.Advance(2.5f);
        AssertIn("Land");

        _animator.Advance(0.5f);
        AssertIn("Idle");

        _animator.Play("Land", normalisedTime: 1);
        _animator.SetTrigger("Go");
        _animator.ResetTrigger("Go");
        _animator.Advance(1);
        AssertIn("Land");
    }

    [Fact]
    public void What_no_state_drives_any_more_is_put_back_and_then_left_alone()
    {
        _animator.PlayWithEval("Land");
        _animator.PlayWithEval("Idle");
        Assert.Equal(7, _puppet.X);

        _puppet.X = 8;
        _bench.Step();
        Assert.Equal(8, _puppet.X);
    }

    [Fact]
    public void A_blend_leads_from_and_to_the_pose_at_rest_and_swallows_its_own_trigger()
    {
        _animator.SetTrigger("Lean");
        _animator.Advance(0.75f);
        AssertIn("Idle");
        Assert.Equal((17.5f, 5), (_puppet.Y, _puppet.Node.LocalEuler.Z));

        _animator.SetTrigger("Lean");
        _animator.SetTrigger("Rest");
        _animator.Advance(0.5f);
        AssertIn("Lean");
        Assert.Equal(17.5f, _puppet.Y);

        _animator.Advance(5);
        AssertIn("Idle");
        Assert.Equal((10, 350), (_puppet.Y, _puppet.Node.LocalEuler.Z));
    }

    [Fact]
    public void Layers_run_side_by_side_and_the_later_one_wins()
    {
        _animator.SetTrigger("Go");
        _animator.Eval();
        AssertIn("Jump");
        AssertIn("Glad", layer: 1);

        _animator.Play("Lean");
        _animator.PlayWithEval("Flipped");
        Assert.Equal((-1, 10, Puppet.Mood.Calm), (_puppet.Y, _puppet.Node.LocalEuler.Z, _puppet.Feels));
    }

    [Theory]
    [InlineData(false, true, "Idle", 7)]
    [InlineData(false, false, "Idle", 7)]
    [InlineData(true, true, "Land", 50)]
    public void Reactivation_starts_afresh_unless_the_state_is_kept(bool keeps, bool wasEnabled, string state, float x)
    {
        _animator.KeepStateWhenDisabled = keeps;
        _animator.Play("Land");
        _bench.Pass(0.5);

        _animator.Enabled = wasEnabled;
        _animator.SetGOActive(false);
        _bench.Pass(3);
        _animator.SetGOActive(true);
        _animator.Enabled = true;
        _bench.Pass(0.5);

        AssertIn(state);
        Assert.Equal(x, MathF.Round(_puppet.X));
    }

    [Fact]
    public void Neither_a_jump_out_of_a_blend_nor_a_deactivation_leaves_a_trigger_behind()
    {
        _animator.SetTrigger("Lean");
        _animator.Advance(0.5f);
        _animator.Play("Idle");
        _animator.Advance(2);
        AssertIn("Idle");

        _animator.SetTrigger("Go");
        _animator.GOOffAndOn();
        _bench.Step();
        AssertIn("Idle");
    }

    [Fact]
    public void A_disabled_animator_freezes_and_a_clone_keeps_its_pose()
    {
        _animator.Play("Land");
        _bench.Pass(0.5);
        _animator.Enabled = false;
        Puppet clone = Obj.Instantiate(_puppet, parent: null);
        _bench.Pass(1);

        _animator.Enabled = true;
        _animator.Speed = 2;
        _bench.Pass(0.25);

        Assert.Equal((75, 50), (MathF.Round(clone.X), MathF.Round(_puppet.X)));
    }

    [Fact]
    public void An_inactive_object_can_be_posed_and_goes_on_from_there()
    {
        _animator.SetGOActive(false);
        _animator.Play("Land");
        _animator.SetPlayBackTimeWithEval(1);
        Assert.Equal(50, _puppet.X);

        _animator.SetGOActive(true);
        _bench.Pass(0.5);
        Assert.Equal(25, MathF.Round(_puppet.X));
    }

    [Fact]
    public void A_name_that_the_graph_lacks_is_an_error_but_a_missing_graph_is_not()
    {
        Assert.Contains("'Moves'", Assert.Throws<ArgumentException>(() => _animator.Play("Jmup")).Message);
        Assert.Throws<ArgumentException>(() => _animator.Play("Flipped", layer: 0));
        Assert.Throws<ArgumentException>(() => _animator.SetTrigger("Stop"));

        _animator.Graph = null;
        _animator.SetTrigger("Stop");
        _animator.PlayWithEval("Jump");
        Assert.Equal(0u, _animator.StateHash());
    }

    [Fact]
    public void A_circle_of_empty_states_does_not_hang_the_frame()
    {
        GraphTransition Way(int from, int to) => new(from, to, GraphTransition.NoTrigger, After: 1, BlendSeconds: 0);
        _animator.Graph = new(new GraphLayer([new(1, null), new(2, null)], [Way(0, 1), Way(1, 0)]));

        _bench.Step();

        Assert.InRange(_animator.StateHash(), 1u, 2u);
    }

    [Theory]
    [InlineData("")]
    [InlineData("length='0.3'")]
    [InlineData("length='0.3' loop='true'")]
    public void A_state_that_is_played_through_once_raises_its_opening_event_once(string clip)
    {
        var (animator, puppet) = Running($"""
            <state name="Ring" next="Idle" {clip}><event time="0" call="Tick"/></state>
            <state name="Idle"/>
            """);

        _bench.Pass(1);

        Assert.Equal((NameHash.Of("Idle"), 1), (animator.StateHash(), puppet.Ticks));
    }

    [Fact]
    public void A_value_is_the_same_whether_a_state_calls_its_object_a_node_or_a_rectangle()
    {
        var (animator, _) = Running("""
            <state name="Idle"/>
            <state name="Small"><node scale="0 0.5"/></state>
            <state name="Large"><rect scale="0 2"/></state>
            """);

        foreach (string state in (string[])["Small", "Large", "Idle"]) animator.PlayWithEval(state);

        Assert.Equal(Vector3.One, animator.Node.LocalScale);
    }

    [Fact]
    public void Layers_may_give_their_states_the_same_names()
    {
        var (animator, puppet) = Running("""
            <state name="Idle"><node><Puppet x="0 1"/></node></state>
            <layer><state name="Idle"><node><Puppet y="0 2"/></node></state></layer>
            """);

        animator.Eval();

        Assert.Equal((1, 2), (puppet.X, puppet.Y));
    }

    [Fact]
    public void Triggers_and_blends_allocate_nothing() => Assert.Equal(0, Allocations.Of(() =>
    {
        _animator.SetTrigger("Lean");
        _animator.SetTrigger("Rest");
        _bench.Pass(3);
    }));

    (Animator, Puppet) Running(string states)
    {
        _bench.Clip("Test", $"<graph>{states}</graph>");
        SceneObject piece = _bench.Spawn("<rect><Animator graph='Test'/><Puppet/></rect>");
        return (piece.Get<Animator>()!, piece.Get<Puppet>()!);
    }

    void AssertIn(string state, int layer = 0) => Assert.Equal(NameHash.Of(state), _animator.StateHash(layer));
}
