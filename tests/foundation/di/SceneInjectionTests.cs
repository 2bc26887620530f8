namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed partial class SceneInjectionTests : IDisposable
{
    readonly Frames _frames = new();
    readonly List<string> _calls = [];
    readonly DiContainer _di;
    readonly SceneObject _root = new("Root", active: false);

    public SceneInjectionTests()
    {
        var scheme = new InstallScheme();
        scheme.Bind(_calls);
        scheme.Bind("outer");
        _di = scheme.Build(null, out _);
    }

    internal sealed partial class Label : Component
    {
        [Inject] List<string> _calls;

        protected override void OnAwake() => _calls?.Add($"{Name} wakes");

        void DI_Constructor(string text) => _calls.Add($"{Name} gets {text}");
    }

    internal sealed partial class TextInstaller : ComponentInstaller
    {
        [Inject] Version _version;

        void DI_Constructor(List<string> calls) => calls.Add("Installer");

        public override void InstallBindings(InstallScheme scheme) => scheme.Bind($"text {_version}");
    }

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void A_copy_is_injected_throughout_before_it_wakes_and_only_once()
    {
        _root.Add<Label>();
        Child("Child").Add<Label>();

        _di.InjectSceneObject(_di.InstantiateTemplate(Template.From(_root), null, new("given")));

        Assert.Equal(["Child gets given", "Root gets given", "Root wakes", "Child wakes"], _calls);
    }

    [Fact]
    public void A_switched_off_part_is_injected_too()
    {
        new SceneObject("Hidden", _root.Node, active: false).Add<Label>().Enabled = false;

        _di.InstantiateTemplate(Template.From(_root), null);

        Assert.Equal(["Hidden gets outer"], _calls);
    }

    [Fact]
    public void A_clone_of_an_injected_object_can_be_injected_in_its_turn()
    {
        _root.Add<Label>();
        _di.InjectSceneObject(_root);

        _di.InjectSceneObject(_root.Clone(null), new("given"));

        Assert.Equal(["Root gets outer", "Root gets given"], _calls);
    }

    [Fact]
    public void A_node_injects_its_targets_and_nothing_else()
    {
        Label first = Child("First").Add<Label>();
        Child("Prototype").Add<Label>();
        _root.Add<InjectNode>().Targets = [Child("Last").Add<Label>(), first];

        SceneObject copy = _di.InstantiateTemplateInactive(Template.From(_root), null);
        _di.InjectSceneObject(copy);

        Assert.Equal(["Last gets outer", "First gets outer"], _calls);
        Assert.False(copy.ActiveSelf);
    }

    [Fact]
    public void An_objects_own_scope_serves_what_lies_below_it_and_ends_with_it()
    {
        SceneObject scoped = Child("Scoped");
        scoped.Add<SceneObjectContext>().Installers = [scoped.Add<TextInstaller>()];
        new SceneObject("Inside", scoped.Node).Add<Label>();
        Child("Beside").Add<Label>();
        var argument = new ScopeCancellation();

        SceneObject copy = _di.Raise(Template.From(_root), null, new(new Version(1, 2), argument));
        Assert.Equal(["Installer", "Inside gets text 1.2", "Beside gets outer"], _calls);

        copy.DestroyNow();
        Assert.True(argument.Token.IsCancellationRequested);
    }

    [Fact]
    public void A_copy_that_cannot_be_injected_does_not_stay()
    {
        _root.Add<Label>();
        Node parent = new SceneObject("Parent").Node;
        DiContainer empty = new InstallScheme().Build(null, out _);

        Assert.Throws<InvalidOperationException>(() => empty.InstantiateTemplate(Template.From(_root), parent));
        Assert.Equal(0, parent.ChildCount);
    }

    [Fact]
    public void An_added_component_is_injected_before_it_wakes()
    {
        _di.InstantiateComponent<Label>(new SceneObject("Live"));

        Assert.Equal(["Live gets outer", "Live wakes"], _calls);
    }

    SceneObject Child(string name) => new(name, _root.Node);
}
