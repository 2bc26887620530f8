using static Lanternloft.Tests.Engine.Easel;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class WorldDrawingTests : IDisposable
{
    readonly Easel _easel = new();

    public void Dispose() => _easel.Dispose();

    [Theory]
    [InlineData(SortingLayers.Normal, 0, 0, false)]
    [InlineData(SortingLayers.Normal, 0, -0.0001f, true)]
    [InlineData(SortingLayers.Normal, 1, 5, true)]
    [InlineData(SortingLayers.Normal, -1, -5, false)]
    [InlineData(SortingLayers.Lift, -1, 5, true)]
    public void Renderers_sort_by_layer_then_order_then_z_then_scene_order(int layer, int order, float z, bool isOnTop)
    {
        SpriteRenderer first = _easel.Sheet(Red);
        _easel.Sheet(Blue);
        _easel.Stage.Step();
        (first.SortingLayer, first.SortingOrder) = (layer, order);
        first.Node.Position += new Vector3(0, 0, z);

        Assert.Equal(isOnTop ? Red : Blue, _easel.Middle());
    }

    [Fact]
    public void A_group_sorts_as_one_thing_unless_an_inner_group_is_lifted_out()
    {
        SortingGroup outer = new SceneObject("Outer").Add<SortingGroup>();
        SortingGroup inner = _easel.Sheet(Red, outer).SceneObject.Add<SortingGroup>(group => group.SortingOrder = 9);
        _easel.Sheet(Green, outer).SortingOrder = 5;
        _easel.Sheet(Blue).SortingOrder = 1;
        Assert.Equal(Blue, _easel.Middle());

        inner.AtRoot = true;
        Assert.Equal(Red, _easel.Middle());

        (inner.Enabled, outer.SortingOrder) = (false, 2);
        Assert.Equal(Green, _easel.Middle());
    }

    [Fact]
    public void A_world_canvas_stays_where_it_stands_and_sorts_among_the_renderers()
    {
        Canvas sign = new SceneObject("Sign", rect: true).Add<Canvas>(canvas => canvas.Mode = CanvasMode.World);
        sign.Node.Position = new(40, 40, -1);
        _easel.Box(new(0, 0, 10, 10), Red, sign);
        SpriteRenderer wall = _easel.Sheet(Blue);
        Screenshot shot = _easel.Look();
        Assert.Equal([Red, Blue], [shot[40, 40], shot[39, 40]]);

        wall.SortingOrder = 1;
        Assert.Equal(Blue, _easel.Look()[40, 40]);
    }

    [Fact]
    public void Assigned_props_are_copied_so_that_renderers_fade_apart_and_clones_keep_theirs()
    {
        var props = new DrawProps();
        props.Set(ShaderProp.Color, Red);
        MeshRenderer[] halves = [new SceneObject("Left").Add<MeshRenderer>(), new SceneObject("Right").Add<MeshRenderer>()];
        foreach (MeshRenderer half in halves)
            (half.Mesh, half.Props[0]) = (Quad(new(0, 0, 32, 64), White), props);
        halves[1].Node.Position = new(32, 0, 0);
        halves[1].Props[0].Set(ShaderProp.Color, Green);

        Screenshot shot = _easel.Look();
        Assert.Equal([Red, Green], [shot[31, 0], shot[32, 0]]);
        Assert.Equal(new(32, 0, 32, 64), halves[1].Bounds.Front);

        halves[1].SceneObject.Clone(parent: null).Node.Position = Vector3.Zero;
        Assert.Equal(Green, _easel.Look()[0, 0]);
    }

    [Fact]
    public void A_fading_mesh_does_not_show_its_parts_through_each_other()
    {
        var mesh = new Mesh();
        mesh.Combine([new(Quad(Whole, Red), 0, Matrix4x4.Identity), new(Quad(Whole, Green), 0, Matrix4x4.Identity)], merge: true);
        var figure = new SceneObject("Figure").Add<MeshRenderer>();
        (figure.Mesh, figure.Alpha) = (mesh, 0.5f);

        AssertNear(new(0, 128, 0), _easel.Middle());
    }

    [Fact]
    public void A_sprite_flips_about_its_pivot_and_keeps_its_border_when_stretched()
    {
        SpriteRenderer bar = _easel.Sheet(White);
        Texture stripes = Picture(3, Red, Green, Blue);
        bar.Sprite = new(stripes, new(0, 0, 3, 1), pivot01: Vector2.Zero, pixelsPerUnit: 0.5f, border: new(1, 0, 1, 0));
        (bar.DrawnSize, bar.FlipX) = (new(20, 4), true);

        Screenshot shot = _easel.Look();
        Assert.Equal(
            [Black, Blue, Blue, Green, Green, Red, Red, Black],
            new[] { 11, 12, 13, 14, 29, 30, 31, 32 }.Select(x => shot[x, 35]));
        Assert.Equal(new(12, 32, 20, 4), bar.Bounds.Front);
    }

    [Fact]
    public void An_object_hears_when_its_renderer_enters_and_leaves_the_view_of_the_cameras()
    {
        MeshRenderer marker = new SceneObject("Marker").Add<MeshRenderer>();
        (marker.Mesh, marker.LocalBounds) = (Quad(default, White), Box3.Around(Vector3.Zero, new(4)));
        Watcher watcher = marker.SceneObject.Add<Watcher>();

        Assert.Equal("+", After(() => marker.Node.Position = new(-1, 5, 0)));
        Assert.Equal("", After(() => marker.Node.Position = new(9, 5, 0)));
        Assert.Equal("-", After(() => marker.Node.Position = new(-3, 5, 0)));
        Assert.Equal("+", After(() => _easel.Camera.OrthographicSize *= 2));
        Assert.Equal("-", After(() => _easel.Camera.CullingMask = 1 << Layers.UI));
        Assert.Equal("+", After(() => marker.SceneObject.Layer = Layers.UI));
        Assert.Equal("-", After(() => marker.SceneObject.SetActive(false)));

        string After(Action change)
        {
            watcher.Heard = "";
            change();
            _easel.Stage.Step();
            return watcher.Heard;
        }
    }

    [Fact]
    public void Conversions_honour_the_viewport_and_the_turn_of_the_camera()
    {
        Camera camera = _easel.Camera;
        (camera.Viewport, camera.OrthographicSize) = (new(0.5f, 0, 0.5f, 1), 4);
        camera.Node.Position = new(10, 20, -10);
        Assert.Equal(new(12, 24, 0), camera.ScreenToWorld(new(64, 64)));

        camera.Node.LocalEuler = new(0, 0, 90);
        Assert.Equal(new(6, 22, 0), Vector3.Round(camera.ScreenToWorld(new(64, 64))));
        Assert.Equal(new(64, 64), Vector2.Round(camera.WorldToScreen(new(6, 22, 3))));
    }

    sealed class Watcher : Component
    {
        public string Heard { get; set; } = "";

        protected override void OnVisible() => Heard += "+";

        protected override void OnInvisible() => Heard += "-";
    }
}
