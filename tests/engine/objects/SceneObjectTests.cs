namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class SceneObjectTests : IDisposable
{
    readonly Frames _frames = new();
    readonly SceneObject _root = new("root");

    interface IMarker;

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void A_doomed_object_stays_a_child_until_its_scaled_time_has_passed()
    {
        var child = new SceneObject("child", _root.Node);
        Clocks.TimeScale = 0.5f;

        child.Destroy(afterSeconds: 0.5f);
        _frames.Step(59);
        Assert.Equal((true, true, 1), (child.IsDoomed, child.IsAlive(), _root.Node.ChildCount));

        _frames.Step();
        Assert.Equal((false, 0), (child.IsAlive(), _root.Node.ChildCount));
    }

    [Fact]
    public void Using_a_destroyed_object_throws_and_names_it()
    {
        var marker = _root.Add<Marker>();
        Node node = _root.Node;
        _root.DestroyNow();

        Action[] uses =
        [
            () => _root.SetActive(false), () => _root.Add<Marker>(), () => _root.Get<Marker>(), () => _root.Clone(null),
            () => marker.Enabled = false, () => _ = marker.Node, () => node.LocalPosition = Vector3.One,
            () => _ = new SceneObject("", node),
        ];
        Assert.All(uses, use => Assert.Contains("'root'", Assert.Throws<InvalidOperationException>(use).Message));
        Assert.Equal("root", marker.Name);
        Assert.True(marker.Lifetime.IsCancellationRequested);
    }

    [Fact]
    public void An_error_in_prepare_reaches_the_caller_and_adds_nothing()
    {
        Assert.Throws<KeyNotFoundException>(() => _root.Add<Marker>(_ => throw new KeyNotFoundException()));

        Assert.Null(_root.Get<Marker>());
    }

    [Fact]
    public void A_node_cannot_move_below_itself_or_into_a_template()
    {
        var child = new SceneObject("child", _root.Node);

        Assert.Throws<InvalidOperationException>(() => _root.Node.SetParent(child.Node));
        Assert.Throws<InvalidOperationException>(() => child.Node.SetParent(Template.From(_root).Root.Node));
        Assert.Same(_root.Node, child.Node.Parent);
    }

    [Theory]
    [InlineData(Search.Any, "disabled inactive below plain")]
    [InlineData(Search.Enabled, "inactive below plain")]
    [InlineData(Search.Active, "disabled plain")]
    [InlineData(Search.ActiveAndEnabled, "plain")]
    public void Queries_go_depth_first_in_scenes_and_in_templates(Search search, string expected)
    {
        Marked("disabled", _root).Get<Marker>()!.Enabled = false;
        Marked("below", Marked("inactive", _root, active: false));
        Marked("plain", _root);

        foreach (SceneObject root in new[] { _root, Template.From(_root).Root })
        {
            List<IMarker> found = [new Marker()];
            root.GetAllDown(found, search);

            Assert.Equal(expected, string.Join(' ', found.Select(marker => ((Marker)marker).Name)));
            Assert.Same(found[0], root.GetDown<IMarker>(search));
            Assert.Same(found[0], root.GetDown(typeof(IMarker), search));
        }
    }

    [Fact]
    public void Upwards_the_nearest_fitting_component_is_found()
    {
        SceneObject outer = Marked("outer", _root), inner = Marked("inner", outer);
        inner.Get<Marker>()!.Enabled = false;

        Assert.Equal("inner", inner.GetUp<Marker>()!.Name);
        Assert.Equal("outer", inner.GetUp<Marker>(Search.Enabled)!.Name);
        Assert.Null(_root.GetUp(typeof(Marker)));
    }

    [Fact]
    public void Paths_try_every_namesake_and_skip_hidden_roots()
    {
        Marked("row", _root);
        SceneObject deep = Marked("cell", Marked("row", _root, active: false));
        Marked("cell", _root);

        Assert.Same(deep, Scenes.FindPath("root/row/cell"));
        Assert.Same(deep.Node, _root.Node.FindChild("row/cell"));
        Assert.Same(deep.Node, _root.Node.FindDeep("cell"));
        Assert.Null(_root.Node.FindChild("rows"));

        _root.HiddenFromLists = true;
        Assert.Null(Scenes.FindPath("root"));
    }

    [Fact]
    public void Children_can_be_destroyed_and_added_while_they_are_visited()
    {
        foreach (string name in new[] { "a", "b", "c" }) Marked(name, _root);
        string visited = "";

        foreach (Node child in _root.Node)
        {
            visited += child.Name;
            if (child.Name != "b") child.SceneObject.DestroyNow();
            Marked("new", _root);
        }

        Assert.Equal("abc", visited);
    }

    [Fact]
    public void Loading_a_scene_replaces_the_main_one_and_leaves_the_persistent_one()
    {
        var stage = new SceneObject("stage");
        stage.KeepAcrossScenes();
        SceneObject parked = Marked("parked", _root);
        parked.Node.SetParent(stage.Node);
        parked.Node.SetParent(null);

        Scene scene = Scenes.Load(Template.From(_root));

        Assert.True(_root.IsDestroyed);
        Assert.Same(scene, Scenes.FindPath("root")!.Scene);
        Assert.Same(Scenes.Persistent, Scenes.Find<Marker>()!.SceneObject.Scene);
    }

    [Fact]
    public void Queries_and_switching_allocate_nothing()
    {
        SceneObject leaf = Marked("leaf", Marked("branch", _root));
        List<Marker> found = [];

        Assert.Equal(0, Trials.Allocations.Of(() =>
        {
            _root.GetAllDown(found);
            _ = (_root.GetDown<IMarker>(), leaf.GetUp<Marker>(), Scenes.FindPath("root/branch/leaf"));
            _root.SetActive(false);
            _root.SetActive(true);
            _frames.Step();
        }));
    }

    static SceneObject Marked(string name, SceneObject parent, bool active = true) =>
        new SceneObject(name, parent.Node, active: active).Add<Marker>().SceneObject;

    sealed class Marker : Component, IMarker;
}
