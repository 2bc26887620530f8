using Lanternloft.Trials;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class ClipTests : IDisposable
{
    readonly Workbench _bench = new Workbench()
        .Clip("Piece.Walk", """<clip><node><Puppet x="0 0, 1 60 Linear"/></node></clip>""")
        .Clip("Piece.Back", """<clip loop="true"><node><Puppet x="0 0, 1 -60 Linear"/></node></clip>""");

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void A_clip_writes_nodes_and_fields_of_every_kind()
    {
        _bench.Bake.Write("Hello.note", "hello").Write("Bye.note", "bye");
        ClipPlayer player = _bench.Clip("All", """
            <clip>
              <node pos="0 0, 2 8 4" active="0 true"/>
              <rect path="Arm/Hand" pos.y="0 0, 2 10" scale="0 1, 2 3" angle="0 0, 2 90" size="0 0, 2 20 40"
                    active="0 true, 2 false">
                <Puppet count="0 0, 2 10" feels="0 Glad, 2 Cross" tint="0 Red, 2 Blue" says="0 Hello, 2 Bye"/>
              </rect>
            </clip>
            """).Spawn<ClipPlayer>("""
            <node z="5"><ClipPlayer clips="All"/><node name="Arm"><rect name="Hand" pos="7 0"><Puppet/></rect></node></node>
            """, active: false);
        Puppet hand = player.SceneObject.GetDown<Puppet>()!;
        RectNode rect = hand.Rect!;

        player[0].Clip.Sample(player.SceneObject, 1);
        Assert.Equal((new(4, 2, 5), new(7, 5), new(10, 20)), (player.Node.LocalPosition, rect.AnchoredPosition, rect.SizeDelta));
        Assert.Equal((new(2, 2, 1), 45, true), (rect.LocalScale, rect.LocalEuler.Z, hand.IsGOActiveSelf()));
        Assert.Equal((5, Puppet.Mood.Glad, new(128, 0, 128), "hello"), (hand.Count, hand.Feels, hand.Tint, hand.Says!.Text));

        player[0].Clip.Sample(player.SceneObject, 9);
        Assert.Equal((Puppet.Mood.Cross, "bye", false), (hand.Feels, hand.Says.Text, hand.IsGOActiveSelf()));
    }

    [Theory]
    [InlineData("", 15.625)]
    [InlineData("Linear", 25)]
    [InlineData("In", 6.25)]
    [InlineData("Out", 43.75)]
    [InlineData("InCubic", 1.5625)]
    [InlineData("OutCubic", 57.8125)]
    [InlineData("InBack", -6.4137)]
    [InlineData("OutBack", 81.741)]
    [InlineData("Step", 0)]
    public void An_ease_shapes_the_way_to_its_key(string ease, double atAQuarter)
    {
        var (player, puppet) = Playing($"""<clip><node><Puppet x="0 0, 2 100 {ease}"/></node></clip>""");

        _bench.Step(seconds: 0.25, count: 2);

        Assert.Equal((0.5f, Math.Round(atAQuarter, 2)), (player[0].Time, Math.Round(puppet.X, 2)));
    }

    [Fact]
    public void A_component_hears_once_a_frame_of_changes_and_then_of_events()
    {
        var (_, puppet) = Playing("""
            <clip length="1">
              <node><Puppet x="0 0, 0.25 4, 0.9 4" y="0 0, 0.25 1"/></node>
              <event time="0.25" call="Hear" number="7"/>
            </clip>
            """);

        _bench.Step(seconds: 0.25);
        _bench.Pass(0.5);

        Assert.Equal(["7 at x 4 after 1"], puppet.Heard);
        Assert.Equal(1, puppet.Redraws);
    }

    [Fact]
    public void Events_come_in_order_once_a_round_whatever_an_earlier_one_threw()
    {
        using var log = new LogCapture();
        _bench.Bake.Write("Hello.note", "hello");
        var (player, puppet) = Playing("""
            <clip loop="true">
              <event time="0.2" call="Feel" text="Cross"/>
              <event time="0" call="Hear" text="start"/>
              <event time="0.15" call="Trip"/>
              <event time="0.1" call="Hear" asset="Hello"/>
            </clip>
            """);

        player.Sample();
        Assert.Empty(puppet.Heard);

        _bench.Step(seconds: 0.31);
        Assert.Equal(["start", "hello", "Cross", "start", "hello"], puppet.Heard);
        log.AssertOnly("Piece tripped.");
    }

    [Fact]
    public void A_player_plays_its_first_clip_to_the_end_and_leaves_the_pose()
    {
        var (player, puppet) = Walker();

        _bench.Pass(0.5);
        Assert.Equal((true, 30), (player.IsPlaying, MathF.Round(puppet.X)));

        _bench.Pass(0.6);
        Assert.Equal((false, 60), (player.IsPlaying, puppet.X));

        player.Play("Back");
        _bench.Pass(2.25);
        Assert.Equal((true, -15), (player.IsPlaying, MathF.Round(puppet.X)));
    }

    [Fact]
    public void Deactivation_drops_what_plays_but_a_clip_started_meanwhile_begins_at_activation()
    {
        var (player, puppet) = Walker();
        _bench.Pass(0.5);

        player.SetGOActive(false);
        Assert.Equal((false, 0), (player.IsPlaying, player["Walk"].Time));

        player.Play("Back");
        _bench.Pass(0.5);
        player.SetGOActive(true);
        _bench.Pass(0.25);
        Assert.Equal(-15, MathF.Round(puppet.X));
    }

    [Fact]
    public void Playing_a_clip_again_goes_on_unless_it_is_posed_from_its_start()
    {
        var (player, puppet) = Walker();
        _bench.Pass(0.25);

        player.Play("Walk");
        _bench.Pass(0.25);
        Assert.Equal(30, MathF.Round(puppet.X));

        player.PlayWithEval("Walk");
        Assert.Equal((true, 0), (player.IsPlaying, puppet.X));
    }

    [Fact]
    public void Enabled_states_mix_by_their_weights()
    {
        var (player, puppet) = Walker();
        (player[0].Time, player[0].Weight) = (0.5f, 3);
        (player[1].Time, player[1].Enabled) = (0.5f, true);

        player.Sample();

        Assert.Equal((15, 1), (puppet.X, puppet.Redraws));
    }

    [Fact]
    public void A_part_that_is_replaced_is_found_again()
    {
        var (player, puppet) = Walker();
        _bench.Step();
        puppet.DestroyNow();
        _bench.Step();

        puppet = player.SceneObject.Add<Puppet>();
        _bench.Step();

        Assert.Equal(3, MathF.Round(puppet.X));
    }

    [Fact]
    public void A_player_enabled_late_in_a_frame_is_posed_before_the_picture()
    {
        var (player, puppet) = Playing("""<clip><node><Puppet x="0 5, 1 9"/></node></clip>""");
        player.SetGOActive(false);
        FrameLoop.Prepend(GetType(), FramePhase.PostLateUpdate, () => player.SetGOActive(true));

        _bench.Step();

        Assert.Equal(5, puppet.X);
    }

    [Fact]
    public void Players_that_switch_each_other_on_are_all_posed_before_the_picture()
    {
        _bench.Clip("Open", """<clip><node><Puppet x="0 5"/></node><node path="Inner" active="0 true"/></clip>""")
            .Clip("Last", """<clip><node><Puppet x="0 9"/></node></clip>""");
        SceneObject doll = _bench.Spawn("""
            <node>
              <ClipPlayer clips="Open"/><Puppet/>
              <node name="Inner" active="false">
                <ClipPlayer clips="Open"/><Puppet/>
                <node name="Inner" active="false"><ClipPlayer clips="Last"/><Puppet/></node>
              </node>
            </node>
            """);

        _bench.Step();

        Assert.Equal([5, 5, 9], doll.Node.AuthoredShown<Puppet>().Select(puppet => puppet.X));
    }

    [Fact]
    public void A_loop_still_moves_smoothly_after_days()
    {
        var (player, puppet) = Walker();
        player.Play("Back");
        player["Back"].Time = (float)TimeSpan.FromDays(4).TotalSeconds;

        _bench.Step();

        Assert.Equal(-1, puppet.X, tolerance: 0.001f);
    }

    [Fact]
    public void A_clip_that_is_put_back_where_it_was_does_not_repeat_the_event_there()
    {
        var (player, puppet) = Playing("""<clip length="1"><event time="0.25" call="Tick"/></clip>""");
        _bench.Step(seconds: 0.25);

        player[0].Time = 0.25f;
        _bench.Step();

        Assert.Equal(1, puppet.Ticks);
    }

    [Fact]
    public void Playing_and_sampling_allocate_nothing()
    {
        var (player, puppet) = Playing("""
            <clip loop="true">
              <node scale="0 1, 0.1 2"><Puppet tint="0 Red, 0.1 Blue" feels="0 Calm, 0.05 Glad"/></node>
              <event time="0.05" call="Tick"/>
            </clip>
            """);
        _bench.Pass(1);

        Assert.Equal(0, Allocations.Of(() => _bench.Pass(1)));
        Assert.Equal(0, Allocations.Of(() => player[0].Clip.Sample(player.SceneObject, 0.02f)));
        Assert.Equal(MathF.Round(player[0].Time * 10), puppet.Ticks);
    }

    (ClipPlayer, Puppet) Walker() => Spawn("Piece.Walk Piece.Back");

    (ClipPlayer, Puppet) Playing(string clip)
    {
        _bench.Clip("Test", clip);
        return Spawn("Test");
    }

    (ClipPlayer, Puppet) Spawn(string clips)
    {
        SceneObject piece = _bench.Spawn($"""<node><ClipPlayer clips="{clips}"/><Puppet/></node>""");
        return (piece.Get<ClipPlayer>()!, piece.Get<Puppet>()!);
    }
}
