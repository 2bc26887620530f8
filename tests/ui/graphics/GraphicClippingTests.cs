using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class GraphicClippingTests : GraphicFixture
{
    [Fact]
    public void What_lies_outside_is_culled_and_rebuilt_only_when_it_comes_back()
    {
        UISolid box = Solid(100, White, Stage.Add<Clipper>(200, 200));
        box.Rect!.AnchoredPosition = new(151, 0);
        RebuildsOf(() => box.color = Red);
        Assert.True(box.Renderer.Culled);
        Assert.Equal(Vector4.One, box.Renderer.Mesh.ValueOf(VertexAttribute.Color, 0));

        box.Rect.AnchoredPosition = new(100, 0);

        Assert.Equal([Red, Black], new[] { At(80, 0), At(120, 0) });
    }

    [Fact]
    public void A_shadow_that_reaches_in_is_not_culled_with_its_rectangle()
    {
        UISolid box = Solid(100, White, Stage.Add<Clipper>(200, 200));
        box.Rect!.AnchoredPosition = new(0, 200);
        With(box.SceneObject.Add<UIDropShadow>(), "effectDistance", new Vector2(0, -100)).effectColor = Red;
        Stage.Pass(0.1);

        Assert.Equal(Red, At(0, 80));
    }

    [Fact]
    public void Particles_may_fly_in_from_an_emitter_outside()
    {
        var emitter = Stage.Add<ParticleSystem>(0, 0, Stage.Add<Clipper>(200, 200).Node);
        emitter.Rect!.AnchoredPosition = new(0, 900);
        UIParticle particles = UIParticle.Attach(emitter);

        Stage.Pass(0.1);

        Assert.Equal((true, false), (particles.Renderer.IsClipped, particles.Renderer.Culled));
    }

    [Fact]
    public void A_graphic_belongs_to_the_nearest_enabled_clipper_of_its_canvas()
    {
        Clipper outer = Stage.Add<Clipper>(400, 400), inner = Stage.Add<Clipper>(200, 800, outer.Node);
        UISolid box = Solid(800, White, inner);
        Assert.Equal(200 * 400, InkedArea());

        inner.Enabled = false;
        Assert.Equal(400 * 400, InkedArea());

        outer.padding = new(300);
        Assert.Equal(0, InkedArea());

        inner.SceneObject.Add<Canvas>();
        Assert.Equal(800 * 800, InkedArea());
        Assert.False(box.Renderer.IsClipped);
    }

    [Fact]
    public void A_clipper_for_marked_graphics_leaves_the_others_alone()
    {
        Clipper clipper = With(Stage.Add<Clipper>(200, 200), "markedOnly", true);
        Solid(400, White, clipper);
        Assert.Equal(400 * 400, InkedArea());

        Clippable.MakeTreeGraphicClippable(clipper.SceneObject);

        Assert.Equal(200 * 200, InkedArea());
    }

    [Fact]
    public void A_disabled_clipper_at_the_top_of_a_tree_clips_nothing_and_disturbs_nobody()
    {
        var top = new SceneObject("Top", rect: true).Add<Clipper>(clipper => clipper.Enabled = false);
        Solid(100, White, top).SceneObject.Add<Clippable>();
        Solid(400, White, Stage.Add<Clipper>(200, 200));

        Assert.Equal(200 * 200, InkedArea());
        Assert.Empty(Log.Messages);
    }

    [Fact]
    public void A_target_clipper_cuts_graphics_that_stand_elsewhere_until_it_is_disabled()
    {
        var clipper = Stage.Add<TargetClipper>(200, 200);
        UISolid gone = Solid(800, White);
        clipper.AddGraphicsInChildren(Solid(400, White).SceneObject);
        clipper.AddGraphicsInChildren(gone.SceneObject);
        gone.SceneObject.DestroyNow();
        Assert.Equal(200 * 200, InkedArea());

        clipper.Enabled = false;

        Assert.Equal(400 * 400, InkedArea());
    }

    [Theory]
    [InlineData(400, 200, false, MathF.PI * 200 * 100)]
    [InlineData(400, 200, true, 800 * 800 - MathF.PI * 200 * 100)]
    [InlineData(2000, 2000, false, 800 * 800)]
    [InlineData(2000, 2000, true, 0)]
    [InlineData(0, 200, false, 0)]
    [InlineData(0, 200, true, 800 * 800)]
    public void A_circle_clip_keeps_the_inside_or_the_outside_of_its_ellipse(float width, float height, bool outside, float area)
    {
        With(Solid(800, White, Stage.Add<CircleClip>(width, height)).SceneObject.Add<CircleClippable>(), "outside", outside);

        Assert.Equal(area, InkedArea(), tolerance: 200);
    }

    [Fact]
    public void A_circle_clip_has_a_soft_edge_and_cuts_again_only_when_things_move_apart()
    {
        var clip = Stage.Add<CircleClip>(400, 400);
        UISolid box = Solid(800, White, clip);
        box.SceneObject.Add<CircleClippable>();

        Assert.InRange(SoftPixels(), 220, 340);
        Assert.Equal(0, RebuildsOf(() => clip.Rect!.AnchoredPosition = new(33.3f, 71.7f)));
        Assert.Equal(1, RebuildsOf(() => box.Rect!.AnchoredPosition = new(1, 0)));
        Assert.Equal(1, RebuildsOf(() => clip.Enabled = false));
        Assert.Equal(800 * 800, InkedArea());
    }
}
