using static Lanternloft.Tests.Engine.Easel;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class CanvasOrderTests : IDisposable
{
    readonly Easel _easel = new();

    public void Dispose() => _easel.Dispose();

    [Fact]
    public void Children_cover_their_parent_and_later_siblings_cover_both()
    {
        ElementRenderer parent = _easel.Box(Whole, Red);
        ElementRenderer sibling = _easel.Box(Whole, Blue);
        _easel.Box(Whole, Green, parent);
        Assert.Equal(Blue, _easel.Middle());

        sibling.Node.SetFirst();
        Assert.Equal(Green, _easel.Middle());
    }

    [Theory]
    [InlineData(false, SortingLayers.Lift, 5, false)]
    [InlineData(true, SortingLayers.Normal, 1, true)]
    [InlineData(true, SortingLayers.Normal, 0, true)]
    [InlineData(true, SortingLayers.Normal, -1, false)]
    [InlineData(true, SortingLayers.Lift, -1, true)]
    public void Only_an_overriding_canvas_leaves_its_place_and_depths_agree(bool overrides, int layer, int order, bool isOnTop)
    {
        ElementRenderer nested = _easel.Box(Whole, Red);
        ElementRenderer later = _easel.Box(Whole, Blue);
        Canvas canvas = nested.SceneObject.Add<Canvas>();
        _easel.Stage.Step();
        (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder) = (overrides, layer, order);

        Assert.Equal(isOnTop ? Red : Blue, _easel.Middle());
        Assert.Equal(isOnTop, nested.Depth > later.Depth);
        Assert.Equal(overrides ? (layer, order) : (0, 0), (canvas.SortingLayer, canvas.SortingOrder));
        Assert.Same(_easel.Camera, canvas.Camera);
    }

    [Fact]
    public void Every_active_element_gets_a_depth_also_one_that_draws_nothing()
    {
        ElementRenderer[] boxes = [.. Enumerable.Range(0, 6).Select(_ => _easel.Box(Whole, Red))];
        boxes[0].Clear();
        boxes[1].Culled = true;
        boxes[2].Alpha = 0;
        boxes[3].SceneObject.SetActive(false);
        boxes[4].SceneObject.Add<Canvas>().Enabled = false;
        boxes[5].Enabled = false;
        Assert.All(boxes, box => Assert.Equal(-1, box.Depth));

        Assert.Equal(Black, _easel.Middle());
        Assert.Equal([0, 1, 2, -1, 3, 4], boxes.Select(box => box.Depth));
    }

    [Fact]
    public void A_disabled_canvas_hides_its_elements_until_it_is_enabled()
    {
        _easel.Box(Whole, Red);
        _easel.Stage.Step();

        _easel.Canvas.Enabled = false;
        Assert.Equal(Black, _easel.Middle());
        _easel.Canvas.Enabled = true;
        Assert.Equal(Red, _easel.Middle());
    }

    [Fact]
    public void An_element_has_moved_from_a_change_above_it_until_the_next_frame()
    {
        ElementRenderer parent = _easel.Box(Whole, Red), child = _easel.Box(Whole, Red, parent);
        _easel.Stage.Step(2);
        Assert.False(child.HasMoved);

        parent.Rect!.AnchoredPosition = Vector2.One;
        Assert.True(child.HasMoved);
        _easel.Stage.Step();
        Assert.False(child.HasMoved);
    }

    [Fact]
    public void Rebuilding_sees_the_size_that_scaling_and_the_window_gave_in_the_same_frame()
    {
        Vector2 seen = default;
        Action scale = () => _easel.Canvas.ScaleFactor = _easel.Canvas.DisplaySize.Y / 1920;
        Action rebuild = () => seen = _easel.Canvas.Rect!.LocalRect.Size;
        Canvas.Scaling += scale;
        Canvas.Rebuilding += rebuild;

        _easel.Stage.Resize(135, 240);
        _easel.Stage.Step();
        Canvas.Scaling -= scale;
        Canvas.Rebuilding -= rebuild;

        Assert.Equal(new(1080, 1920), seen);
    }

    [Fact]
    public void What_lies_below_hears_of_canvases_and_of_a_group_s_flags_but_never_of_its_alpha()
    {
        SceneObject parent = _easel.Box(Whole, Red).SceneObject;
        Listener listener = new SceneObject("Asleep", parent.Node, active: false).Add<Listener>();

        CanvasGroup group = parent.Add<CanvasGroup>();
        group.Alpha = 0.5f;
        group.Interactable = false;
        group.Interactable = false;
        Canvas canvas = parent.Add<Canvas>();
        canvas.Enabled = false;
        group.DestroyNow();

        Assert.Equal(["group", "group", "canvas", "canvas", "group"], listener.Heard);
    }

    sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        protected override void OnGroupChanged() => Heard.Add("group");

        protected override void OnCanvasChanged() => Heard.Add("canvas");
    }
}
