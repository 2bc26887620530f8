using Lanternloft.Baker;
using Lanternloft.Tests.Engine;

namespace Lanternloft.Tests.Baker;

public sealed class TemplateStepTests : IDisposable
{
    const string Button = """
        <rect size="300 100" slot="Self">
          <Specimen text="plain" small="1" parts="Label"><favourite price="7"/></Specimen>
          <rect name="Face" inset="0">
            <rect name="Label" pos="0 4" size="200 50"><Specimen text="OK" isOpen="true"/></rect>
          </rect>
        </rect>
        """;

    readonly TestBake _bake = new TestBake(new TemplateStep(), new DataStep())
        .Write("colors.txt", "Ivory FFF8E9")
        .Write("data/Prices.xml", """<SpecimenData prices="1 2 3" effect="Button"/>""")
        .Write("templates/kit/Button.xml", $"<template>{Button}</template>");

    public void Dispose() => _bake.Dispose();

    [Fact]
    public void Attributes_become_fields_of_every_kind()
    {
        Specimen s = Baked("""
            <rect>
              <Specimen enabled="false" lipHeight="2.5" text=" a, b " mask="0xFF00000000" day="Friday" access="Read|Write"
                        address="Button" place="1 2" size="" area="1 2 3 4" tint="Ivory/0" wall="#102030" key="Enter"
                        label="fish 3"
                        numbers="1 -2 0b11" points="1 2, 3" gradient="0 Ivory, 1 #00000000" curve="0 0, 2 8" data="Prices"/>
            </rect>
            """).Get<Specimen>()!;

        Assert.Equal((false, 2.5f, " a, b ", 0xFF00000000UL), (s.Enabled, s.LipHeight, s.Text, s.Mask));
        Assert.Equal((DayOfWeek.Friday, FileAccess.ReadWrite, AddressUtils.Of("Button")), (s.Day, s.Access, s.Address));
        Assert.Equal((new(1, 2, 0), null, new(1, 2, 3, 4)), (s.Place, s.Size, s.Area));
        Assert.Equal((new(255, 248, 233, 0), new(16, 32, 48), 0x0D1DE783u), ((Color32)s.Tint, s.Wall, s.Key.Hash));
        Assert.Equal(new Specimen.Tag("fish", 3), s.Label);
        Assert.Equal([1, -2, 3], s.Numbers);
        Assert.Equal([new(1, 2), new(3, 3)], s.Points);
        Assert.Equal((0.5f, 4), (s.Gradient.Evaluate(0.5f).A, s.Curve!.Evaluate(1)));
        Assert.Equal((6, "Button"), (s.Data!.Total, s.Data.Effect!.Name));
    }

    [Fact]
    public void Inner_elements_become_records_and_lists()
    {
        SceneObject root = Baked("""
            <node>
              <Specimen>
                <text>Two words</text>
                <area width="5"/>
                <points><item>1 2</item><item y="4"/></points>
                <rows><item/><item>8 .</item><RareRow price="9"/></rows>
                <favourite><RareRow title="best"/></favourite>
              </Specimen>
            </node>
            """);
        Specimen s = root.Get<Specimen>()!;

        Assert.Equal(("Two words", new(0, 0, 5, 0)), (s.Text, s.Area));
        Assert.Equal([new(1, 2), new(0, 4)], s.Points);
        Assert.Equal([new(), new() { Price = 8, Target = root.Node }, new Specimen.RareRow { Price = 9 }], s.Rows);
        Assert.Equal(new Specimen.RareRow { Title = "best" }, s.Favourite);
    }

    [Theory]
    [InlineData("""size="20 10" """, 90, 45, 20, 10)]
    [InlineData("""anchor="0.5 1" pos="0 -20" size="20" z="3" """, 90, 70, 20, 20)]
    [InlineData("""anchor="0 0 1 0" pivot="0.5 0" size="-40 30" """, 20, 0, 160, 30)]
    [InlineData("""inset="10" """, 10, 10, 180, 80)]
    [InlineData("""inset="1 2 3 4" pivot="0 1" anchor="0.5 0 1 1" """, 101, 2, 96, 94)]
    [InlineData("""size="20 10" scale="2 1" angle="90" z="1" """, 95, 30, 10, 40)]
    public void Attributes_place_a_rectangle(string attributes, float x, float y, float width, float height)
    {
        Node parent = Baked($"""<rect size="200 100" pivot="0"><rect {attributes}/></rect>""").Node;

        RectF placed = ((RectNode)parent[0]).BoundsIn(parent).Front;
        Assert.Equal((new(x, y), new(width, height)), (Vector2.Round(placed.Min), Vector2.Round(placed.Size)));
    }

    [Fact]
    public void Layers_are_handed_down_also_into_used_templates()
    {
        SceneObject root = Baked("""<rect><node layer="CatActor" active="false"><use template="Button"/></node></rect>""");

        Assert.Equal(("Screen", Layers.UI), (root.Name, root.Layer));
        Assert.True(root.Node.FindDeep("Label")!.SceneObject is { Layer: Layers.CatActor, ActiveInOwnTree: false });
    }

    [Theory]
    [InlineData(".", "Screen/Second")]
    [InlineData("..", "Screen")]
    [InlineData("Label", "Screen/Second/Label")]
    [InlineData("First/Label", "Screen/First/Label")]
    [InlineData("Button/Label", "Screen/Button/Face/Label")]
    [InlineData("Face", "Screen/First/Face")]
    public void A_reference_finds_the_nearest_object_of_its_name(string reference, string path)
    {
        SceneObject root = Baked($"""
            <rect>
              <use template="Button"/>
              <rect name="First"><rect name="Label"/><rect name="Face"/></rect>
              <rect name="Second"><Specimen object="{reference}"/><rect name="Label"/></rect>
            </rect>
            """);

        Assert.Same(root.Node.Follow(path), root.Node[2].SceneObject.Get<Specimen>()!.Object!.Node);
    }

    [Fact]
    public void The_type_of_a_field_or_a_named_class_chooses_the_component()
    {
        SceneObject root = Baked("""<rect><Specimen filter="." parts=". .:CanvasGroup"/><CanvasGroup/></rect>""");

        Assert.Same(root.Get<CanvasGroup>(), root.Get<Specimen>()!.Filter);
        Assert.Equal([root.Node, root.Get<CanvasGroup>()], root.Get<Specimen>()!.Parts);
    }

    [Fact]
    public void A_use_overrides_its_own_copy_and_keeps_the_rest()
    {
        Node root = Baked("""
            <rect>
              <use template="Button" name="Yes" size="400 100">
                <Specimen text="yes"><favourite target="Badge"/></Specimen>
                <CanvasGroup alpha="0.5"/>
                <part path="Label" pos="9 9"><Specimen text="Yes!"/><rect name="Badge"/></part>
              </use>
              <use template="Button"/>
            </rect>
            """).Node;
        Specimen yes = root[0].SceneObject.Get<Specimen>()!, plain = root[1].SceneObject.Get<Specimen>()!;
        Component label = yes.Parts[0]!;

        Assert.Equal(("Yes", "yes", 1, 0.5f), (yes.Name, yes.Text, yes.Small, yes.SceneObject.Get<CanvasGroup>()!.Alpha));
        Assert.Equal(new() { Price = 7, Target = label.Node[0] }, yes.Favourite);
        Assert.Equal((new(9, 9), new(200, 50)), (label.Rect!.AnchoredPosition, label.Rect.SizeDelta));
        Assert.True(label.SceneObject.Get<Specimen>() is { Text: "Yes!", IsOpen: true });
        Assert.Equal(400, label.Node.Parent!.Rect!.LocalRect.Width);
        Assert.Equal(("Button", "plain", root[1].FindDeep("Label")), (plain.Name, plain.Text, plain.Parts[0]));
    }

    [Fact]
    public void A_changed_template_is_remade_with_those_that_use_it()
    {
        Baked("""<use template="Button"/>""");

        _bake.Write("templates/kit/Button.xml", """<template><node pos="1 2 3"/></template>""");

        Assert.Equal(2, _bake.Bake());
        Assert.Equal(new(1, 2, 3), _bake.Load<Template>("Screen").Root.Node.LocalPosition);
    }

    [Fact]
    public void Marks_are_collected_for_the_file_they_stand_in()
    {
        _bake.Write("Marked.xml", """<template><use template="Button" slot="Yes"><Specimen slot="Inner"/></use></template>""");

        var template = AuthoredTemplate.Read(new BakeContext(new SourceTree(_bake.Sources), "Marked.xml"), "Marked.xml");

        Assert.Equal([("Yes", null), ("Inner", typeof(Specimen))],
            template.Marks.Select(mark => (mark.Attribute.Value, mark.Component?.Class)));
    }

    [Fact]
    public void One_file_can_hold_many_data_assets()
    {
        _bake.Write("data/All.xml", """<data><SpecimenData name="A" prices="4"/><SpecimenData name="B" at="7 1 3"/></data>""");
        _bake.Bake();

        Assert.Equal(4, _bake.Load<SpecimenData>("A").Total);
        Assert.Equal("B", BundlePack.Open(Path.Combine(_bake.Baked, "aa/1c01.bundle")).Load<SpecimenData>("3").Name);
    }

    [Theory]
    [InlineData("0 0 1")]
    [InlineData("67 0 1")]
    [InlineData("3 256 1")]
    public void A_location_outside_the_bundle_families_is_refused(string at)
    {
        _bake.Write("data/Lost.xml", $"<SpecimenData at='{at}'/>");

        Assert.StartsWith($"data/Lost.xml:1: '{at}' is no location", Assert.Single(_bake.Problems()));
    }

    [Theory]
    [InlineData("<Specimem/>", "There is no component class 'Specimem'. Did you mean 'Specimen'?")]
    [InlineData("<rcet/>", "There is no element 'rcet'. Did you mean 'rect'?")]
    [InlineData("<rect pviot='0'/>", "There is no attribute 'pviot'. Did you mean 'pivot'?")]
    [InlineData("<rect layer='Ui'/>", "There is no layer 'Ui'. Did you mean 'UI'?")]
    [InlineData("<node size='1'/>", "Only a <rect> has 'size', and this is a <node>.")]
    [InlineData("<rect inset='1' size='1'/>", "'inset' sets both the place and the size, so 'size' cannot stand beside it.")]
    [InlineData("<rect>Hello</rect>", "The text 'Hello' belongs to nothing.")]
    [InlineData("<Specimen>Hello</Specimen>", "The text 'Hello' belongs to nothing.")]
    [InlineData("<Specimen txet=''/>", "Specimen has no field 'txet'. Did you mean 'text'?")]
    [InlineData("<Specimen small='256'/>", "'256' is not a whole number from 0 to 255.")]
    [InlineData("<Specimen lipHeight='1,5'/>", "'1,5' is not a number.")]
    [InlineData("<Specimen isOpen='yes'/>", "'yes' is not true or false.")]
    [InlineData("<Specimen area='1 2 3'/>", "'1 2 3' is no RectF; write x y width height.")]
    [InlineData("<Specimen day='Fryday'/>", "There is no DayOfWeek 'Fryday'. Did you mean 'Friday'?")]
    [InlineData("<Specimen day='Monday|Friday'/>", "A DayOfWeek is one value, so 'Monday|Friday' cannot be combined.")]
    [InlineData("<Specimen tint='Ivroy'/>", "There is no colour 'Ivroy'. Did you mean 'Ivory'?")]
    [InlineData("<Specimen data='Prizes'/>", "There is no SpecimenData 'Prizes'. Did you mean 'Prices'?")]
    [InlineData("<Specimen data='Button'/>", "'Button' is a Template, not a SpecimenData.")]
    [InlineData("<Specimen address='Buton'/>", "There is no Asset 'Buton'. Did you mean 'Button'?")]
    [InlineData("<Specimen object='Icno'/><rect name='Icon'/>", "There is no object 'Icno'. Did you mean 'Icon'?")]
    [InlineData("<Specimen object='A'/><rect name='A'/><rect name='A'/>", "Several objects are called 'A'")]
    [InlineData("<Specimen filter='.'/>", "The object 'Screen' has no IRaycastFilter.")]
    [InlineData("<Specimen><rows><RareRwo/></rows></Specimen>", "There is no Row class 'RareRwo'. Did you mean 'RareRow'?")]
    [InlineData("<Unstorable handler='x'/>", "A template field cannot hold a Uri")]
    [InlineData("<use/>", "<use> needs the attribute 'template'.")]
    [InlineData("<use template='Buton'/>", "There is no template 'Buton'. Did you mean 'Button'?")]
    [InlineData("<use template='Screen'/>", "A template cannot use itself: Screen uses Screen.")]
    [InlineData("<use template='Button'><part path='Lable'/></use>", "There is no object 'Lable'. Did you mean 'Label'?")]
    [InlineData("<part path='A'/>", "A <part> changes an object of a used template")]
    public void A_mistake_is_told_with_its_file_and_line(string xml, string sentence)
    {
        _bake.Write("templates/Screen.xml", $"<template>\n<rect>\n{xml}\n</rect>\n</template>");

        Assert.StartsWith($"templates/Screen.xml:3: {sentence}", Assert.Single(_bake.Problems()));
    }

    [Fact]
    public void One_run_lists_every_mistake_and_each_only_once()
    {
        _bake.Write("templates/Faulty.xml",
            "<template name='Other'>\n<rect pos='x'>\n<Nothing/>\n<Specimen small='-1'/></rect></template>");
        _bake.Write("templates/Screen.xml", "<template><use template='Faulty'/></template>");

        Assert.Equal([1, 2, 3, 4], _bake.Run().Problems.Select(problem => problem.Place.Line));
    }

    SceneObject Baked(string root)
    {
        _bake.Write("templates/Screen.xml", $"<template>{root}</template>").Bake();
        return _bake.Load<Template>("Screen").Root;
    }

    sealed class Unstorable : Component
    {
        [TemplateField] public Uri? Handler { get; set; }
    }
}
