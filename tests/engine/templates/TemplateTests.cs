using System.Text;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class TemplateTests : IDisposable
{
    readonly Frames _frames = new();
    readonly SpecimenData _data = new() { Name = "Prices", Prices = [1, 2] };
    readonly SceneObject _card = new("Card", rect: true) { Layer = Layers.UI };
    readonly Specimen _original;

    public TemplateTests()
    {
        var icon = new SceneObject("Icon", _card.Node, rect: true, active: false);
        (_card.Rect!.SizeDelta, _card.Rect.Pivot) = (new(200, 100), Vector2.Zero);
        (icon.Rect!.AnchorMax, icon.Rect.LocalPosition, icon.Rect.LocalEuler) = (Vector2.One, new(3, 4, 5), new(0, 0, 30));

        Specimen s = _original = _card.Add<Specimen>();
        (s.Enabled, s.Text, s.Mask, s.Day, s.Size, s.Unmarked) = (false, "냥", ulong.MaxValue, DayOfWeek.Friday, null, 7);
        (s.Numbers, s.Points, s.Curve) = ([1, 2], [new(3, 4)], KeyedCurve.Linear(0, 0, 1, 8));
        s.Gradient.ColorKeys = [new(0, Color.Black)];
        s.Rows = [new() { Target = icon.Node }, new Specimen.RareRow { Title = "rare", Price = 9 }];
        (s.Object, s.Parts, s.Filter, s.Data) = (icon, [s, null], icon.Add<CanvasGroup>(group => group.Alpha = 0.5f), _data);
    }

    public void Dispose() => _frames.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_copy_has_the_template_fields_and_refers_into_itself(bool throughBytes)
    {
        SceneObject card = throughBytes ? Read(Written()).Instantiate(null) : _card.Clone(null);
        SceneObject icon = card.Node[0].SceneObject;
        Specimen copy = card.Get<Specimen>()!;

        Assert.Equal(("Card", "Icon", false, Layers.UI), (card.Name, icon.Name, icon.ActiveSelf, icon.Layer));
        Assert.Equal((_card.Node[0].LocalToWorld, new(100, 50)), (icon.Node.LocalToWorld, icon.Rect!.LocalRect.Size));
        Assert.Equal((false, "냥", ulong.MaxValue, DayOfWeek.Friday), (copy.Enabled, copy.Text, copy.Mask, copy.Day));
        Assert.Equal((null, 0), (copy.Size, copy.Unmarked));
        Assert.Equal([1, 2], copy.Numbers);
        Assert.Equal([new(3, 4)], copy.Points);
        Assert.Equal((4, Color.Black), (copy.Curve!.Evaluate(0.5f), copy.Gradient.Evaluate(1)));
        Assert.Equal([new() { Target = icon.Node }, new Specimen.RareRow { Title = "rare", Price = 9 }], copy.Rows);
        Assert.Equal([copy, null], copy.Parts);
        Assert.Equal((icon, icon.Get<CanvasGroup>(), _data), (copy.Object, copy.Filter, copy.Data));
        Assert.Equal(0.5f, icon.Get<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void A_clone_shares_no_list_and_keeps_references_to_the_outside()
    {
        _original.Object = new SceneObject("Elsewhere");

        Specimen copy = _card.Clone(null).Get<Specimen>()!;

        Assert.Same(_original.Object, copy.Object);
        Assert.NotSame(_original.Numbers, copy.Numbers);
        Assert.NotSame(_original.Points, copy.Points);
        Assert.NotSame(_original.Gradient, copy.Gradient);
    }

    [Fact]
    public void All_fields_of_a_copy_are_set_before_its_first_component_wakes()
    {
        var root = new SceneObject("root", active: false);
        root.Add<EarlyBird>();
        _card.Node.SetParent(root.Node);
        var template = Template.From(root);
        template.Root.SetActive(true);

        Assert.Equal("냥", template.Instantiate(null).Get<EarlyBird>()!.Seen);
        Assert.Null(template.Root.Get<EarlyBird>()!.Seen);
    }

    [Fact]
    public void Copying_under_a_destroyed_parent_is_a_cancellation()
    {
        Node parent = new SceneObject("closed panel").Node;
        parent.SceneObject.DestroyNow();

        Assert.Throws<OperationCanceledException>(() => _card.Clone(parent));
    }

    [Fact]
    public void A_cloned_data_asset_is_loaded_with_lists_of_its_own()
    {
        var copy = (SpecimenData)_data.Clone();

        Assert.Equal(("Prices", 3), (copy.Name, copy.Total));
        Assert.NotSame(_data.Prices, copy.Prices);
    }

    [Theory]
    [InlineData("Specimen,", "Spacemen,", "There is no Component class 'Lanternloft.Tests.Engine.Spacemen")]
    [InlineData("lipHeight", "lipWeight", "Specimen has no field 'lipWeight'.")]
    public void A_template_of_other_code_is_refused_in_one_sentence(string stored, string changed, string sentence)
    {
        byte[] bytes = Written();
        Encoding.ASCII.GetBytes(changed).CopyTo(bytes, bytes.IndexOf(Encoding.ASCII.GetBytes(stored)));

        Assert.StartsWith(sentence, Assert.Throws<InvalidDataException>(() => Read(bytes)).Message);
    }

    [Fact]
    public void No_damaged_byte_gives_anything_but_a_template_or_a_refusal()
    {
        byte[] sound = Written();
        int stamp = Scenes.TreeStamp;

        for (int at = 0; at < sound.Length; at++)
        {
            Assert.Throws<InvalidDataException>(() => Read(sound[..at]));

            byte[] damaged = [.. sound];
            damaged[at] ^= (byte)(1 << at % 8);
            Assert.True(Record.Exception(() => Read(damaged)) is null or InvalidDataException, $"Byte {at} is fatal.");
        }
        Assert.Equal(stamp, Scenes.TreeStamp);
    }

    [Fact]
    public void A_path_reads_and_writes_inside_fields_and_properties_without_allocating()
    {
        FieldAccess<float> alpha = FieldPath.Find(typeof(Specimen), "tint.a")!.Access<float>();
        FieldAccess<float> lip = FieldPath.Find(typeof(Specimen), "lipHeight")!.Access<float>();
        FieldAccess<float> width = FieldPath.Find(typeof(RectNode), "sizeDelta.x")!.Access<float>();

        Assert.Equal(0, Trials.Allocations.Of(() =>
        {
            alpha.Set(_original, 0.25f);
            lip.Set(_original, width.Get(_card.Rect!));
            width.Set(_card.Rect!, 60);
        }));

        Assert.Equal((0.25f, 60, new(60, 100)), (_original.Tint.A, _original.LipHeight, _card.Rect!.LocalRect.Size));
        Assert.Null(FieldPath.Find(typeof(Specimen), "unmarked"));
    }

    [Fact]
    public void A_path_also_leads_into_classes_that_generated_code_cannot_name()
    {
        var hidden = new SceneObject("Hidden").Add<Hidden>();

        FieldPath.Find(typeof(Hidden), "tint.a")!.Access<float>().Set(hidden, 0.25f);
        FieldPath.Find(typeof(Hidden), "day")!.Access<int>().Set(hidden, (int)DayOfWeek.Friday);

        Assert.Equal((0.25f, DayOfWeek.Friday), (hidden.Tint.A, hidden.Day));
        Assert.Equal(0.25f, FieldPath.Find(typeof(Hidden), "tint.a")!.Access<float>().Get(hidden));
    }

    byte[] Written()
    {
        using var writer = new AssetWriter();
        Template.From(_card).Write(writer);
        return writer.ToArray();
    }

    Template Read(byte[] bytes) => Template.Read(new AssetReader("Card", bytes, _data));

    sealed class Hidden : Component
    {
        [TemplateField] public Color Tint;
        [TemplateField] public DayOfWeek Day;
    }

    sealed class EarlyBird : Component
    {
        public string? Seen { get; private set; }

        protected override void OnAwake() => Seen = SceneObject.GetDown<Specimen>()!.Text;
    }
}
