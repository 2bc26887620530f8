using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class GraphicMeshTests : GraphicFixture
{
    [Theory]
    [InlineData(0.05f)]
    [InlineData(1.2f)]
    [InlineData(20)]
    public void An_edge_is_one_pixel_soft_under_any_scale(float scale)
    {
        var parent = Stage.Add<CanvasGroup>(0, 0);
        With(Stage.Add<UIRoundedRect>(400 / scale, 400 / scale, parent.Node), "radius", 1e6f);
        Stage.Step();

        parent.Node.LocalScale = new(scale);
        Stage.Step();

        Assert.InRange(SoftPixels(), 260, 320);
    }

    [Fact]
    public void A_second_of_growing_costs_few_meshes_and_none_for_hard_edges()
    {
        var parent = Stage.Add<CanvasGroup>(0, 0);
        Stage.Add<UIRoundedRect>(100, 100, parent.Node);
        Image(100, White, parent);

        Assert.InRange(actual: RebuildsOf(() =>
        {
            parent.Node.TweenScale(3, 1);
            Stage.Pass(1.2);
        }), low: 2, high: 4);
    }

    [Theory]
    [InlineData(0.0005f, UISpriteImage.Origin.Bottom, "----")]
    [InlineData(0.25f, UISpriteImage.Origin.Bottom, "x---")]
    [InlineData(0.25f, UISpriteImage.Origin.Right, "---x")]
    [InlineData(0.625f, UISpriteImage.Origin.Left, "-xxx")]
    [InlineData(0.125f, UISpriteImage.Origin.Top, "--x-")]
    [InlineData(1, UISpriteImage.Origin.Top, "xxxx")]
    public void A_radial_fill_sweeps_clockwise_from_its_origin(float amount, UISpriteImage.Origin origin, string quadrants)
    {
        With(With(Image(800, White), "type", UISpriteImage.Type.Filled), "fillOrigin", origin).fillAmount = amount;

        Color32[] seen = [At(-200, -300), At(-300, 200), At(200, 300), At(300, -200)];

        Assert.Equal(quadrants, string.Concat(seen.Select(color => color == White ? 'x' : '-')));
        Assert.Equal(amount * 800 * 800, InkedArea(), tolerance: 1500);
    }

    [Theory]
    [InlineData(UISpriteImage.Type.Simple)]
    [InlineData(UISpriteImage.Type.Filled)]
    public void A_trimmed_sprite_keeps_its_margin_and_its_aspect_at_the_pivot(UISpriteImage.Type type)
    {
        UISpriteImage image = With(With(Image(400, White), "type", type), "preserveAspect", true);
        image.Sprite = new(new Texture(20, 10), new(0, 0, 20, 10), new(0.3f, 0.9f), padding: new(2, 0, 0, 1));
        image.Rect!.Pivot = new(0.5f, 1);

        Stage.Step();

        RectF drawn = image.Renderer.Mesh.Bounds.Front;
        Assert.Equal(new RectF(-160, -200, 360, 180), new RectF(Vector2.Round(drawn.Min), Vector2.Round(drawn.Size)));
    }

    [Fact]
    public void An_outline_lies_all_around_and_behind_its_graphic()
    {
        var outline = With(Solid(200, White).SceneObject.Add<UIDropShadow>(), "style", ShadowStyle.Outline8);
        With(outline, "effectDistance", new Vector2(20, 20)).effectColor = Red;

        Assert.Equal([White, Red], new[] { At(90, 90), At(-110, 110) });
        Assert.Equal(240 * 240, InkedArea());

        outline.Enabled = false;
        Assert.Equal(200 * 200, InkedArea());
    }

    [Fact]
    public void A_frozen_picture_holds_the_origin_and_all_that_is_drawn_the_right_way_up()
    {
        var root = Stage.Add<UIHitArea>(900, 900);
        root.Node.LocalScale = new(3);
        Solid(900, White, root).Enabled = false;
        UISolid box = Solid(10, Red, root);
        (box.Rect!.AnchoredPosition, box.Node.LocalScale) = (new(95, 15), new(-1, 1, 1));

        RenderTexture picture = UIRenderTextureDrawer.CreateRenderTexture(root.Node, out Vector2 pivot, padding: 2)!;

        Span<Color32> pixels = TextureUtils.CreateTexture(picture, readable: true, unpremultiply: true).Pixels;
        Assert.Equal(new Vector2(104, 24), picture.Size);
        Assert.Equal(new Vector2(2), Vector2.Round(pivot * picture.Size));
        Assert.Equal((Red, 100), (pixels[17 * 104 + 97], pixels.Count(Red)));
    }

    [Fact]
    public void A_frozen_picture_is_never_too_small_or_too_large_and_none_without_content()
    {
        var thread = Stage.Add<UISolid>(1e6f, 1);

        Assert.Equal(
            new Vector2(RenderTexture.LongestDeviceSide, 1),
            UIRenderTextureDrawer.CreateRenderTexture(thread.Node, out _, downscaleFactor: 2)!.Size);
        Assert.Null(UIRenderTextureDrawer.CreateRenderTexture(Stage.Add<UIHitArea>(9, 9).Node, out _));
    }

    [Fact]
    public void Only_the_latest_request_reaches_an_image()
    {
        UISpriteImage image = Image(9, White);
        var setter = image.SceneObject.Add<UISpriteAsyncSetter>(each => each.Graphic = image);
        List<Sprite?> shown = [];
        setter.OnDisplay = _ => shown.Add(image.Sprite);
        Pending first = new(), second = new();

        setter.SetSprite(first);
        setter.SetSprite(second);
        Assert.Null(image.Sprite);
        second.WaitForCompletion();
        first.WaitForCompletion();

        Assert.Equal([second.Sprite], shown);
    }

    [Fact]
    public void A_feed_owns_the_sprite_that_it_made()
    {
        var world = new SceneObject("Sky").Add<SpriteRenderer>();
        var plain = new Sprite(Texture.White);
        var feed = world.SceneObject.Add<SpriteGradationFeed>(
            each => With(With(With(each, "sr", world), "baseSprite", plain), "size", new Vector2(4, 2)));
        Sprite first = world.Sprite!;
        Assert.Equal(new RectF(-2, -1, 4, 2), first.MeasureGeometry());

        feed.BehaviourOffAndOn();
        Sprite second = world.Sprite!;
        feed.DestroyNow();

        Assert.True(first.IsDestroyed && second.IsDestroyed);
        Assert.Same(plain, world.Sprite);
    }

    [Fact]
    public void A_part_of_a_mesh_is_copied_with_its_own_vertices_only()
    {
        Mesh ring = new(), both = new(), copy = new(), quad = Engine.Easel.Quad(new(0, 0, 2, 2), Red);
        ring.CombineOutline8(quad, radius: 3);
        both.CombineMeshes(quad, ring, mergeSubMeshes: false);

        copy.CopySubMeshForCanvas(both, subMesh: 1, MatrixUtils.ScaleTranslate(3, 3, 2, 1));

        Assert.Equal((32, 0), (copy.VertexCount, copy.IndexAt(0)));
        Assert.Equal(new RectF(0, 0, 16, 8), copy.Bounds.Front);
    }

    [Fact]
    public void Unpremultiplying_rounds_and_leaves_clear_and_opaque_pixels_alone()
    {
        Color32[] pixels = [new(64, 64, 200, 128), new(9, 9, 9, 0), new(9, 9, 9)];

        TextureUtils.Unpremultiply(pixels);

        Assert.Equal([new(128, 128, 255, 128), new(9, 9, 9, 0), new(9, 9, 9)], pixels);
    }

    sealed class Pending : IAssetOp<Sprite>
    {
        Action<Sprite?>? _callbacks;

        public Sprite Sprite { get; } = new(Texture.White);
        public Exception? Error => null;

        public bool TryGetResult(out Sprite? result) => (result = null) is not null;

        public void AddOnComplete(Action<Sprite?> callback) => _callbacks += callback;

        public Sprite WaitForCompletion()
        {
            _callbacks?.Invoke(Sprite);
            return Sprite;
        }
    }
}
