using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

public sealed class ClipStepTests : IDisposable
{
    readonly TestBake _bake = new TestBake(new ClipStep(), new TemplateStep()).Write("colors.txt", "Honey FFC040");

    public void Dispose() => _bake.Dispose();

    [Theory]
    [InlineData("""<rect scael="0 1"/>""", "RectNode has no field 'scael'. Did you mean 'scale'?")]
    [InlineData("""<node size="0 1"/>""", "Node has no field 'SizeDelta'.")]
    [InlineData("""<rcet/>""", "There is no element 'rcet'. Did you mean 'rect'?")]
    [InlineData("""<node><Pupet/></node>""", "Did you mean 'Puppet'?")]
    [InlineData("""<node><node/></node>""", "Objects do not nest")]
    [InlineData("""<node><Puppet tint="0 Hony"/></node>""", "Did you mean 'Honey'?")]
    [InlineData("""<node><Puppet title="0 Hello"/></node>""", "A clip cannot set 'title'")]
    [InlineData("""<node><Puppet says="0 Nothing"/></node>""", "'Nothing'")]
    [InlineData("""<node angle="0 0, 1 90 Linaer"/>""", "There is no ease 'Linaer'. Did you mean 'Linear'?")]
    [InlineData("""<node angle="0 0, 1"/>""", "'1' is no key")]
    [InlineData("""<node angle="1 0, 1 5"/>""", "must rise")]
    [InlineData("""<node pos="0 1 2" pos.x="0 3"/>""", "already has keys")]
    [InlineData("""<event time="-1" call="Hear"/>""", "'time' cannot be below 0.")]
    [InlineData("""<event time="1" call="Hear" text="a" number="1"/>""", "one argument")]
    public void A_mistake_in_a_clip_is_told_with_its_line(string line, string sentence) =>
        AssertOnly($"<clip>\n{line}\n</clip>", sentence);

    [Theory]
    [InlineData("""<state name="Jump" next="Idel"/>""", "There is no state 'Idel'. Did you mean 'Idle'?")]
    [InlineData("""<state name="Idle"/>""", "two states called 'Idle'")]
    [InlineData("""<state name="Jump" clip="Nothing"/>""", "'Nothing'")]
    [InlineData("""<state name="Jump" length="1"><node angle="2 0"/></state>""", "beyond its length")]
    [InlineData("""<transition to="Idle"/>""", "needs a 'trigger', a 'from' or both")]
    [InlineData("""<transition to="Idle" trigger="Go" blnd="1"/>""", "Did you mean 'blend'?")]
    [InlineData("""<transition from="" to="Idle"/>""", "'from' names no state")]
    [InlineData("""<layer weight="0.5"><state name="Wink"/></layer>""", "'weight'")]
    [InlineData("""<layer/>""", "at least one <state>")]
    public void A_mistake_in_a_graph_is_told_with_its_line(string line, string sentence) =>
        AssertOnly($"<graph><state name='Idle'/>\n{line}\n</graph>", sentence);

    [Theory]
    [InlineData("""<node path="Amr" angle="0 0"/>""", "In the template 'Doll', 'Doll' has no child 'Amr'. Did you mean 'Arm'?")]
    [InlineData("""<node path="Arm/" angle="0 0"/>""", "'Arm' has no child ''")]
    [InlineData("""<rect path="Arm" active="0 true" pos="0 0"/>""", "'Arm' has no RectNode")]
    [InlineData("""<rect path="Arm" pos="0 0"/>""", "'Arm' has no RectNode")]
    [InlineData("""<node path="Arm"><Puppet x="0 0"/></node>""", "'Arm' has no Puppet")]
    [InlineData("""<event time="0" call="Haer" text="a"/>""", "has no method 'Haer'. Did you mean 'Hear'?")]
    [InlineData("""<event time="0" call="Feel" text="Sad"/>""", "'Feel' takes another argument")]
    public void A_clip_must_fit_the_templates_that_play_it(string line, string sentence)
    {
        foreach (string player in (string[])["<ClipPlayer clips='Test'/>", "<Animator graph='Moves'/>"])
        {
            _bake.Write("clips/Moves.xml", "<graph><state name='Idle' clip='Test'/></graph>")
                .Write("templates/Doll.xml", $"<template><node>{player}<Puppet/><node name='Arm'/></node></template>");

            AssertOnly($"<clip>\n{line}\n</clip>", sentence);
        }
    }

    void AssertOnly(string file, string sentence)
    {
        string problem = Assert.Single(_bake.Write("clips/Test.xml", file).Problems());
        Assert.Contains("clips/Test.xml:2: ", problem);
        Assert.Contains(sentence, problem);
    }
}
