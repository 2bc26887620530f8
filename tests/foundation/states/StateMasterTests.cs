using Lanternloft.UI;

namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class StateMasterTests : IDisposable
{
    readonly Workbench _bench = new();

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void A_master_passes_on_only_changes_unless_it_is_forced()
    {
        var (master, part) = Widget("""<StateMaster elements="Lamp"/><node name="Lamp"><StateElement_Object_Active/></node>""");
        SceneObject lamp = part.Node[0].SceneObject;
        Assert.Equal((false, -1), (master.TryGetState(out int state), state));

        master.SetState(OnOff.Off);
        Assert.Equal((true, false), (master.IsState(false.ToOnOff()), lamp.ActiveSelf));

        lamp.SetActive(true);
        master.SetState(0);
        master.TransitionTo(0);
        Assert.True(lamp.ActiveSelf);

        part.Get<StateMaster>()!.ForceSetState(0);
        Assert.False(lamp.ActiveSelf);
    }

    [Theory]
    [InlineData("<StateElement_Object_Active/>", "-++")]
    [InlineData("<StateElement_Object_Active invert='true'/>", "+--")]
    [InlineData("<StateElement_Object_ActiveAt state='1'/>", "-+-")]
    [InlineData("<StateElement_Object_ActiveAt state='1' invert='true'/>", "+-+")]
    [InlineData("<StateElement_Object_ActiveMask mask='0b011'/>", "++-")]
    [InlineData("<StateElement_Component_Enabled component='.:Clickable' invert='true'/>", "+--")]
    [InlineData("<StateElement_Component_EnableAt component='.:Clickable' state='2'/>", "--+")]
    [InlineData("<StateElement_Component_EnableMask component='.:Clickable' mask='0b101'/>", "+-+")]
    [InlineData("<StateElement_Clickable_Interactable target='.' mask='0b110'/>", "-++")]
    public void A_switch_is_on_in_the_states_that_it_names(string element, string onIn)
    {
        var (master, part) = Widget($"{element}<Clickable/>");
        Clickable button = part.Get<Clickable>()!;

        foreach (var (state, sign) in onIn.Index())
        {
            master.TransitionTo(state);
            Assert.Equal(sign == '+', button.IsActive && button.IsInteractable());
        }
    }

    [Fact]
    public void Each_value_element_shows_its_entry()
    {
        string[] kinds = ["Graphic_Color", "Renderer_Color", "Gradation", "Transform_Scale",
            "Rect_AnchoredPosX", "Rect_AnchoredPosY", "Rect_SizeDeltaX", "Rect_SizeDeltaY"];
        var (master, part) = Widget($"""
            <StateMaster elements="{string.Join(' ', kinds.Select(kind => $".:StateElement_{kind}"))}"/>
            <UIGradationRect/><ElementRenderer/>
            <StateElement_Graphic_Color target="." values="Red Blue"/>
            <StateElement_Renderer_Color target="." values="Blue Red"/>
            <StateElement_Gradation target=".">
              <values><item>0 Red</item><item>0 Red, 1 Blue</item></values>
            </StateElement_Gradation>
            <StateElement_Transform_Scale target="." values="1, 2 3"/>
            <StateElement_Rect_AnchoredPosX target="." values="0 4"/><StateElement_Rect_AnchoredPosY target="." values="0 5"/>
            <StateElement_Rect_SizeDeltaX target="." values="0 6"/><StateElement_Rect_SizeDeltaY target="." values="0 7"/>
            """);
        var (sky, rect, red, blue) = (part.Get<UIGradationRect>()!, part.Rect!, new Color(1, 0, 0), new Color(0, 0, 1));

        master.SetState(1);

        Assert.Equal((blue, red, blue), (sky.color, sky.Renderer.Color, sky.Gradient.Evaluate(1)));
        Assert.Equal((new(2, 3, 1), new(4, 5), new(6, 7)), (rect.LocalScale, rect.AnchoredPosition, rect.SizeDelta));
        Assert.Contains("none for state 2", Assert.Throws<ArgumentOutOfRangeException>(() => master.SetState(2)).Message);
    }

    [Fact]
    public void An_icon_takes_its_material_scale_and_shadow_from_the_state()
    {
        var (master, part) = Widget("""
            <StateMaster elements=".:StateElement_Graphic_Material .:StateElement_Icon_ScaleFactor .:StateElement_Shadow_Color"/>
            <UIIcon/><UIDropShadow/>
            <StateElement_Graphic_Material target="." values="Normal Solid"/>
            <StateElement_Icon_ScaleFactor target="." values="1 0.5"/>
            <StateElement_Shadow_Color target="." values="Red Blue"/>
            """);
        UIIcon icon = part.Get<UIIcon>()!;

        master.SetState(1);

        Assert.Equal((GraphicMaterialKind.Solid, 0.5f), (icon.material, icon.ScaleFactor));
        Assert.Equal(new Color(0, 0, 1), part.Get<UIDropShadow>()!.effectColor);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_state_that_is_set_in_answer_to_another_wins_in_every_element(bool transitions)
    {
        var (master, part) = Widget("""
            <StateMaster elements="Lamp Shade"/>
            <node name="Lamp" active="false"><StateElement_Object_ActiveAt state="1"/></node>
            <node name="Shade"><StateElement_Object_ActiveAt state="2"/></node>
            """);
        part.Node[0].SceneObject.SubscribeEnable(_ => master.SetState(2), state: null);

        if (transitions) master.TransitionTo(1);
        else master.SetState(1);

        Assert.Equal(2, master.State);
        Assert.Equal([false, true], part.Node.Select(child => child.IsGOActiveSelf()));
    }

    [Fact]
    public void After_the_first_state_only_two_children_are_touched()
    {
        var (master, part) = Widget("<StateElement_Children_Active/><node/><node/><node/><node/>");

        master.SetState(2);
        Assert.Equal([false, false, true, false], part.Node.Select(child => child.IsGOActiveSelf()));

        part.Node[3].SetGOActive(true);
        master.SetState(0);
        Assert.Equal([true, false, false, true], part.Node.Select(child => child.IsGOActiveSelf()));
    }

    [Fact]
    public void A_fade_out_hides_its_object_at_the_end_and_a_set_state_cuts_a_fade_short()
    {
        var (master, group) = Fading();

        master.TransitionTo(OnOff.Off);
        _bench.Step(11);
        Assert.Equal((true, 0.25), (group.IsActive, Math.Round(group.Alpha, 3)));

        _bench.Step(12);
        Assert.Equal((false, 0), (group.IsActive, group.Alpha));

        master.TransitionTo(OnOff.On);
        _bench.Step(11);
        Assert.Equal(0.75, Math.Round(group.Alpha, 3));

        master.ForceSetState(1);
        _bench.Step();
        Assert.Equal((true, 1), (group.IsActive, group.Alpha));
    }

    [Theory]
    [InlineData(OnOff.On)]
    [InlineData(OnOff.Off)]
    public void A_screen_hidden_during_a_fade_comes_back_in_the_new_state(OnOff state)
    {
        var (master, group) = Fading();
        master.SetState(1 - (int)state);
        master.TransitionTo(state);
        _bench.Step(5);

        master.GOOffAndOn();

        Assert.Equal((state == OnOff.On, (int)state), (group.IsActive, group.Alpha));
    }

    (StateMaster, CanvasGroup) Fading()
    {
        var (master, part) = Widget("""<StateElement_Group_FadeActive canvasGroup="."/><CanvasGroup/>""");
        return (master, part.Get<CanvasGroup>()!);
    }

    (StateMaster Master, SceneObject Part) Widget(string part)
    {
        var master = _bench.Spawn<StateMaster>($"""<rect><StateMaster elements="Part"/><rect name="Part">{part}</rect></rect>""");
        return (master, master.Node[0].SceneObject);
    }
}
