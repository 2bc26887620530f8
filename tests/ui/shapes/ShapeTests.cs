using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class ShapeTests : GraphicFixture
{
    [Theory]
    [InlineData(Corner.All, 200, 4)]
    [InlineData(Corner.T, 400, 2)]
    [InlineData(Corner.T | Corner.BR, 200, 3)]
    [InlineData(Corner.None, 0, 0)]
    public void A_pill_rounds_its_chosen_corners_as_far_as_they_have_room(Corner corners, float radius, int count)
    {
        With(Stage.Add<UIPill>(1000, 400), "corners", corners);

        Assert.Equal(400_000 - count * radius * radius * (1 - MathF.PI / 4), InkedArea(), tolerance: 600);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(-0.5f)]
    public void A_skewed_rectangle_leans_within_its_own(float slope)
    {
        With(Stage.Add<UISkewRect>(400, 200), "slope", slope);

        Assert.Equal((White, Black), (At(380 * slope, 90), At(-380 * slope, 90)));
        Assert.Equal(300 * 200, InkedArea(), tolerance: 100);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(20)]
    public void A_stroke_stays_inside_its_rectangle_with_an_edge_of_one_pixel_at_any_scale(float scale)
    {
        var ring = With(Stage.Add<UIStroke>(800 / scale, 800 / scale), "shape", UIStroke.Shape.Ellipse);
        ring.Width = 100 / scale;
        Stage.Step();

        ring.Node.SetScaleXY1(scale);

        Assert.Equal(MathF.PI * (400 * 400 - 300 * 300), InkedArea(), tolerance: 600);
        Assert.InRange(SoftPixels(), 800, 1200);
        Assert.Equal(0, RebuildsOf(() => ring.Width = 100 / scale));
    }

    [Fact]
    public void A_gradient_is_flat_beyond_its_keys_tinted_and_copied()
    {
        var gradient = ColorGradient.Through(new(0.25f, Color.White), new(0.75f, Color.Black));
        var sky = Stage.Add<UIGradationRect>(800, 100);
        (sky.Gradient, sky.Horizontal, sky.color) = (gradient, true, Red);

        gradient.ColorKeys = [];

        Assert.Equal((Red, Black), (At(-210, 0), At(210, 0)));
        AssertNear(new(126, 0, 0), At(0, 0));
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0.5f, 128)]
    public void A_spotlight_dims_all_but_its_hole(float holeAlpha, byte inside)
    {
        var spotlight = Stage.Add<UISpotlight>(400, 200);
        (spotlight.CornerRadius, spotlight.HoleAlpha) = (80, holeAlpha);

        AssertNear(new(inside, inside, inside), At(100, 20));
        Assert.InRange(At(176, 0).R, inside + 30, 225);
        Assert.Equal((White, White), (At(192, 92), At(-530, 950)));
    }

    [Theory]
    [InlineData(6, -6, false, 6)]
    [InlineData(0, 0, false, 4)]
    [InlineData(-500, 0, true, 2)]
    public void A_frame_and_its_shadow_nowhere_overlap(float x, float y, bool isSolid, int quads)
    {
        var mesh = new MeshBuilder();

        ShadowFrameMeshGen.Populate(new(0, 0, 100, 50), new(10, Color.White, isSolid, Color.White, new(x, y), Color.Black), mesh);

        float shadow = 5000 - MathF.Max(100 - MathF.Abs(x), 0) * (50 - MathF.Abs(y));
        Assert.Equal((4 * quads, shadow + 5000 - (isSolid ? 0 : 80 * 30)), (mesh.Poses.Count, mesh.InkArea()));
    }

    [Fact]
    public void Dividers_light_up_as_they_are_passed_and_then_rest()
    {
        var dividers = Stage.Add<UIDividers>(800, 200);
        (dividers.Count, dividers.color) = (4, Red);

        dividers.SetProgress(0.499f, animate: false);
        Assert.Equal([White, White, Red], [At(-200, 0), At(0, 0), At(200, 0)]);

        dividers.SetProgress(1, animate: true);
        for (int frame = 0; frame < 9; frame++) Stage.Step();
        Assert.Equal(0.5, dividers.Lit[2], tolerance: 0.01);

        for (int frame = 0; frame < 10; frame++) Stage.Step();
        Assert.Equal((White, 0), (At(200, 0), RebuildsOf(() => { })));
    }

    [Fact]
    public void A_shape_with_a_sprite_samples_only_its_middle()
    {
        Stage.Add<UIPill>(400, 400).Sprite = new Sprite(Engine.Easel.Picture(3, Black, Red, Black));

        Assert.Equal(Red, At(-150, 0));
    }

    [Theory]
    [InlineData(0.0005f, 0)]
    [InlineData(0.01f, 8)]
    [InlineData(0.6f, 480)]
    [InlineData(7, 800)]
    public void A_sliced_fill_is_uncovered_from_the_left(float amount, float width)
    {
        var bar = Stage.Add<SlicedFilledImage>(800, 200);
        bar.Sprite = new Sprite(Texture.White, RectF.Unit, default, pixelsPerUnit: 1, border: new(0.25f));

        bar.fillAmount = amount;

        Assert.Equal(width * 200, InkedArea());
        Assert.Equal(width - 400, bar.FillEdge(), tolerance: 0.5);
    }

    [Fact]
    public void A_pattern_keeps_its_coordinates_small_however_far_it_scrolls()
    {
        var pattern = Stage.Add<UITexturePattern>(512, 128);
        (pattern.Texture, pattern.UVOffset) = (new Texture(256, 128), new(1001.25f, 0));

        Stage.Step();

        ReadOnlySpan<Vector2> uvs = pattern.Renderer.Mesh.Read<Vector2>(1);
        Assert.Equal((new(-0.75f, 0), new(1.25f, 1)), (uvs[0], uvs[3]));
    }

    [Fact]
    public void An_outline_surrounds_a_graphic_that_has_not_been_drawn_yet()
    {
        var outline = Stage.Add<UIMeshRuntimeGraphic>(0, 0);

        outline.SetOutlineOf(Solid(200, White), radius: 40, cutByTexture: false);
        outline.SetRendererColor(Red);

        Assert.Equal([White, Red, Black], [At(90, 0), At(130, 0), At(150, 0)]);
    }

    [Fact]
    public void A_bend_keeps_the_top_and_swings_the_bottom()
    {
        var bend = Solid(9, White).SceneObject.Add<BendMeshEffect>();
        var mesh = new MeshBuilder();
        mesh.AddQuad(new(0, 0, 10, 100), White);

        bend.Sway = 0.5f;
        bend.ModifyMesh(mesh);

        Assert.Equal(128 * 3, mesh.Indices.Count);
        Assert.Equal([1, 1, 1, 0], new[] { mesh.InkAt(5, 99), mesh.InkAt(17, 50), mesh.InkAt(54, 1), mesh.InkAt(5, 50) }
            .Select(ink => MathF.Round(ink)));
    }

    [Fact]
    public void Text_curves_around_a_circle_and_a_tiling_follows_the_positions()
    {
        SceneObject owner = Solid(9, White).SceneObject;
        var mesh = new MeshBuilder();
        mesh.AddVertex(new(25 * MathF.PI, 0), White);

        owner.Add<CurvedTextEffect>().ModifyMesh(mesh);
        With(owner.Add<TiledUVMeshEffect>(tiling => tiling.Scroll = 3), "angle", 90f).ModifyMesh(mesh);

        Assert.Equal(new Vector2(50, -50), Vector2.Round(mesh.Poses[0].XY()));
        Assert.Equal(new Vector2(3 * 64 - 50, -50), Vector2.Round(mesh.UVs[0] * 64));
    }

    [Theory]
    [InlineData("KitSheetShapes")]
    [InlineData("KitSheetStrokes")]
    [InlineData("KitSheetSlices")]
    [InlineData("KitSheetImages")]
    [InlineData("KitSheetRows")]
    [InlineData("KitSheetColumns")]
    [InlineData("KitSheetBubbles")]
    [InlineData("KitSheetSpeech")]
    [InlineData("KitSheetPalette")]
    public void A_sheet_comes_to_rest_and_building_its_graphics_again_allocates_nothing(string sheet)
    {
        List<UIGraphic> graphics = [];
        Stage.Show<UIGraphic>(sheet).Node.Parent!.SceneObject.GetAllDown(graphics);
        graphics.RemoveAll(graphic => graphic is UITextBase);
        Assert.Equal(0, RebuildsOf(() => { }));

        Assert.Equal(0, Allocations.Of(() =>
        {
            foreach (UIGraphic graphic in graphics)
            {
                graphic.SetVerticesDirty();
                graphic.Rebuild();
            }
        }));
        Assert.Empty(Log.Messages);
    }
}
