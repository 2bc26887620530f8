using static Lanternloft.Tests.Engine.Easel;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class CanvasPictureTests : IDisposable
{
    readonly Easel _easel = new();

    public void Dispose() => _easel.Dispose();

    [Fact]
    public void A_texture_stands_upright_and_covers_exactly_its_element()
    {
        _easel.Box(new(8, 16, 20, 40), White, texture: Corners());

        Screenshot shot = _easel.Look();
        Assert.Equal([Red, Green, Blue, White], [shot[8, 16], shot[27, 16], shot[8, 55], shot[27, 55]]);
        Assert.All([shot[7, 16], shot[8, 15], shot[28, 55], shot[27, 56]], pixel => Assert.Equal(Black, pixel));
    }

    [Fact]
    public void Mirrored_and_far_away_elements_stay_visible()
    {
        ElementRenderer box = _easel.Box(Whole, White, texture: Corners());
        box.Node.LocalScale = new(-1, 1, 1);
        box.Node.LocalPosition += new Vector3(0, 0, -50_000);

        Assert.Equal(Green, _easel.Look()[0, 0]);
    }

    [Fact]
    public void Vertex_colour_tint_alpha_and_groups_multiply_while_the_vertices_stay_untouched()
    {
        ElementRenderer outer = _easel.Box(Whole, Black);
        ElementRenderer box = _easel.Box(Whole, new(200, 100, 255), outer);
        outer.SceneObject.Add<CanvasGroup>().Alpha = 0.5f;
        CanvasGroup inner = box.SceneObject.Add<CanvasGroup>(group => group.Alpha = 0.8f);
        (box.Color, box.Alpha) = (new(1, 1, 0), 0.5f);

        AssertNear(new(40, 20, 0), _easel.Middle());
        Assert.Equal(0.4f, box.InheritedAlpha);
        Assert.Equal(new(200, 100, 255), box.Mesh.Read<Color32>(2)[0]);

        inner.IgnoreParentGroups = true;
        AssertNear(new(80, 40, 0), _easel.Middle());

        inner.Enabled = false;
        AssertNear(new(50, 25, 0), _easel.Middle());
    }

    [Fact]
    public void A_group_that_fades_as_one_hides_what_it_covers_even_when_half_seen()
    {
        _easel.Box(Whole, Blue);
        ElementRenderer under = _easel.Box(Whole, Red);
        ElementRenderer cover = _easel.Box(new(0, 0, 32, 64), White, under);
        CanvasGroup inner = cover.SceneObject.Add<CanvasGroup>();
        CanvasGroup group = under.SceneObject.Add<CanvasGroup>(added => added.FadesAsOne = true);
        _easel.Box(new(0, 0, 64, 8), Green);

        group.Alpha = 0.5f;
        Screenshot shot = _easel.Look();
        AssertNear(new(128, 128, 255), shot[16, 32]);
        AssertNear(new(128, 0, 128), shot[48, 32]);
        Assert.Equal(Green, shot[16, 4]);

        inner.Alpha = 0.5f;
        AssertNear(new(128, 64, 192), _easel.Look()[16, 32]);

        group.Alpha = 1;
        AssertNear(new(255, 128, 128), _easel.Look()[16, 32]);
    }

    [Fact]
    public void A_shader_that_takes_vertex_colours_as_data_gets_them_apart_from_tint_and_group()
    {
        ElementRenderer box = _easel.Box(Whole, new(7, 0, 0, 3));
        box.Materials[0] = new(new Shader("data", """
            vec4 shade() { return round(v_color.ra * 255.0) == vec2(7, 3) ? premultiply(v_tint) : vec4(0); }
            """));
        box.Color = new(0, 1, 0);
        box.SceneObject.Add<CanvasGroup>().Alpha = 0.5f;

        AssertNear(new(0, 128, 0), _easel.Middle());
    }

    [Theory]
    [InlineData("atlas-premult", 255)]
    [InlineData("atlas", 192)]
    public void Only_a_premultiplied_edge_fades_without_a_dark_seam(string name, byte darkest)
    {
        Texture edge = Picture(2, White, default);
        (edge.Name, edge.Filter) = (name, TextureFilter.Bilinear);
        _easel.Camera.Background = Color.White;
        _easel.Box(Whole, White, texture: edge);

        Screenshot shot = _easel.Look();
        int seen = Enumerable.Range(0, Side).Min(x => shot[x, 0].R);
        Assert.InRange(seen, darkest - 2, darkest + 2);
    }

    [Theory]
    [InlineData("ui_normal", 0x72_4B_32)]
    [InlineData("ui_solid", 0xB2_72_32)]
    [InlineData("ui_additive", 0xA4_7D_64)]
    [InlineData("ui_multiply", 0x4B_3C_32)]
    public void Each_effect_meets_a_grey_ground_in_its_own_way(string shader, uint expected)
    {
        _easel.Camera.Background = new Color32(100, 100, 100);
        ElementRenderer box = _easel.Box(Whole, new(255, 128, 0), texture: Picture(1, new Color32(128, 100, 50, 128)));
        box.Materials[0] = new(Shader.Get(shader));
        AssertNear(Color32.FromRgb(expected), _easel.Middle());

        box.Texture = Picture(1, new Color32(64, 50, 25, 128));
        box.Materials[0]!.SetKeyword(Material.Premultiplied, on: true);
        AssertNear(Color32.FromRgb(expected), _easel.Middle());
    }

    [Theory]
    [InlineData("mask", -1, -1, 0x32_32_32)]
    [InlineData("replace", -1, -1, 0x80_00_00)]
    [InlineData("over", 5, 1, 0xE4_64_64)]
    public void A_shader_chooses_its_blend_unless_the_material_names_factors(string blend, int source, int target, uint expected)
    {
        _easel.Camera.Background = new Color32(100, 100, 100);
        var material = new Material(new Shader(blend, $"#pragma blend {blend}\nvec4 shade() {{ return tint(); }}"));
        material.Set(ShaderProp.SrcBlend, source);
        material.Set(ShaderProp.DstBlend, target);
        _easel.Box(Whole, Red with { A = 128 }).Materials[0] = material;

        AssertNear(Color32.FromRgb(expected), _easel.Middle());
    }

    [Theory]
    [InlineData(TextureWrap.Clamp, "RGGG")]
    [InlineData(TextureWrap.Repeat, "RGRG")]
    [InlineData(TextureWrap.Mirror, "RGGR")]
    public void Beyond_its_edge_a_texture_follows_the_wrap_it_was_last_given(TextureWrap wrap, string expected)
    {
        var twice = new Mesh();
        twice.SetQuad(RectF.Around(Vector2.Zero, Whole.Size), uv: new(0, 0, 2, 1), White);
        ElementRenderer box = _easel.Box(Whole, White, texture: Picture(2, Red, Green));
        box.SetMesh(twice);
        _easel.Stage.Step();
        box.Texture!.Wrap = wrap;

        Screenshot shot = _easel.Look();
        Assert.Equal(expected, string.Concat(Enumerable.Range(0, 4).Select(i => shot[i * 16, 0] == Red ? 'R' : 'G')));
    }

    [Fact]
    public void A_shrunk_texture_with_mipmaps_shows_the_mean_of_its_pixels()
    {
        var dotted = new Texture(8, 8, mipmaps: true);
        dotted.Pixels.Fill(Black);
        dotted.Pixels[..16].Fill(White);
        _easel.Box(RectF.Unit, White, texture: dotted);

        AssertNear(new(64, 64, 64), _easel.Look()[0, 0]);
    }

    [Fact]
    public void Every_stock_shader_compiles_and_a_broken_one_is_named_once()
    {
        using var log = new LogCapture();
        foreach (Shader shader in Shader.StockNames.Select(Shader.Get).Append(new("typo", "vec4 shade() { return nothing; }")))
            _easel.Box(Whole, White).Materials[0] = new(shader);
        _easel.Box(Whole, Green);

        _easel.Stage.Step();
        Assert.Equal(Green, _easel.Middle());
        log.AssertOnly("Shader 'typo' does not compile");
    }

    [Fact]
    public void An_alpha_texture_takes_the_vertex_colour_and_shows_each_upload()
    {
        var glyphs = new Texture(3, 2, PixelFormat.Alpha8) { Filter = TextureFilter.Point };
        glyphs.Raw[3] = 255;
        _easel.Box(Whole, Green, texture: glyphs);
        Screenshot shot = _easel.Look();
        Assert.Equal([Green, Black], [shot[0, 63], shot[0, 0]]);

        glyphs.Recreate(1, 1, PixelFormat.Rgba8);
        glyphs.Pixels[0] = new(255, 100, 255);
        glyphs.Upload(dropPixels: true);
        Assert.Equal(new(0, 100, 0), _easel.Middle());
        Assert.False(glyphs.IsReadable);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_clip_stays_upright_in_the_root_canvas_under_a_turned_nested_canvas(int scale)
    {
        _easel.Canvas.ScaleFactor = scale;
        ElementRenderer parent = _easel.Box(new(0, 0, Side / scale, Side / scale), Black);
        parent.SceneObject.Add<Canvas>().OverrideSorting = true;
        parent.Node.LocalEuler = new(0, 0, 30);
        ElementRenderer box = _easel.Box(new(-100, -100, 300, 300), Red, parent);
        box.ClipTo(new(-20 / scale, 4 / scale, 30 / scale, 10 / scale));

        Screenshot shot = _easel.Look();
        Assert.Equal([Red, Red], [shot[12, 36], shot[41, 45]]);
        Assert.Equal(30 * 10, shot.Pixels.Count(pixel => pixel != Black));

        box.Unclip();
        Assert.Equal(Red, _easel.Look()[0, 0]);
    }

    [Fact]
    public void A_soft_clip_rises_to_full_alpha_at_half_its_softness()
    {
        ElementRenderer box = _easel.Box(Whole, White);
        box.ClipTo(RectF.Around(Vector2.Zero, new(48)));
        box.ClipSoftness = new(20, 0);

        Screenshot shot = _easel.Look();
        AssertNear(new(13, 13, 13), shot[8, 8]);
        AssertNear(new(140, 140, 140), shot[50, 8]);
        Assert.Equal([White, Black], [shot[18, 8], shot[18, 7]]);
    }

    [Fact]
    public void A_stencil_mask_cuts_its_subtree_to_its_shape_and_then_takes_its_mark_back()
    {
        ElementRenderer mask = _easel.Box(Whole, White, texture: Picture(2, White, default));
        mask.Materials[0] = Stencil(comparison: 8, operation: 2, colorMask: 0);
        mask.PopCount = 1;
        mask.PopMaterials[0] = Stencil(comparison: 8, operation: 1, colorMask: 0);
        Material masked = Stencil(comparison: 3, operation: 0, colorMask: 15);
        _easel.Box(new(0, 0, Side, 32), Red, mask).Materials[0] = masked;
        _easel.Box(Whole, Green).Materials[0] = masked;

        Screenshot shot = _easel.Look();
        Assert.Equal([Red, Black, Black], [shot[10, 10], shot[50, 10], shot[10, 50]]);

        mask.PopCount = 0;
        shot = _easel.Look();
        Assert.Equal([Green, Black], [shot[10, 50], shot[50, 50]]);
    }

    [Fact]
    public void A_shared_mesh_of_any_layout_is_drawn_in_place_part_by_part()
    {
        var mesh = new Mesh();
        mesh.SetLayout(
            new(VertexAttribute.Position, VertexFormat.Float32, 3),
            new(VertexAttribute.Uv0, VertexFormat.Float16, 2, Stream: 1));
        mesh.SetVertices<float>(0, [-32, -32, 0, 0, -32, 0, -32, 32, 0, 0, 32, 0, 0, -32, 0, 32, -32, 0, 0, 32, 0, 32, 32, 0]);
        mesh.SetVertices<Half>(1, [.. Enumerable.Repeat(Half.One, 16)]);
        mesh.SetIndices([0, 2, 3, 3, 1, 0]);
        mesh.SetParts(new(0, 6), new(0, 6, BaseVertex: 4));

        ElementRenderer box = _easel.Box(Whole, White, texture: Corners());
        box.ShareMesh(mesh);
        (box.Color, box.MaterialCount) = (new(1, 1, 0), 2);
        box.Materials[1] = Material.DefaultUI.Clone();
        box.Materials[1]!.Set(ShaderProp.Color, Red);
        Screenshot shot = _easel.Look();
        Assert.Equal([new(255, 255, 0), Red], [shot[10, 10], shot[50, 10]]);

        mesh.SetVertices<Half>(1, new Half[16]);
        Assert.Equal(Red, _easel.Look()[10, 10]);
    }

    [Fact]
    public void Destroyed_assets_and_a_broken_mesh_do_not_stop_the_frame()
    {
        using var log = new LogCapture();
        Texture texture = Corners();
        Mesh shared = Quad(Whole, Red), broken = Quad(Whole, Red);
        broken.SetIndices([0, 1, 9]);
        _easel.Box(Whole, Green, texture: texture);
        _easel.Box(Whole, Red).ShareMesh(shared);
        _easel.Box(Whole, Red).SetMesh(broken);
        _easel.Stage.Step();

        texture.DestroyNow();
        shared.DestroyNow();
        Assert.Equal(Green, _easel.Middle());
        log.AssertOnly("vertices that it lacks");
    }

    [Fact]
    public void The_canvas_fills_the_content_box_and_the_bars_belong_to_another_camera()
    {
        _easel.Stage.Resize(201, 80);
        _easel.Camera.PixelRect = GameWindow.ContentBox;
        _easel.Canvas.ScaleFactor = 0.5f;
        _easel.Box(new(-500, -500, 1000, 1000), Red);
        Camera bars = new SceneObject("Bars").Add<Camera>(camera => (camera.Depth, camera.Background) = (-1, Blue));

        Screenshot shot = _easel.Look();
        Assert.Equal([Blue, Red, Red, Blue], [shot[69, 0], shot[70, 0], shot[129, 79], shot[130, 79]]);
        Assert.Equal(new(120, 160), _easel.Canvas.Rect!.SizeDelta);
        Assert.Equal(new(130, 80), Vector2.Round(_easel.Camera.WorldToScreen(_easel.Canvas.Node.ToWorld(new(60, 80, 0)))));

        bars.Enabled = false;
        Assert.Equal(Black, _easel.Look()[0, 0]);
    }

    [Fact]
    public void A_window_of_one_pixel_is_drawn_and_can_grow_again()
    {
        using var log = new LogCapture();
        _easel.Box(Whole, Red);

        _easel.Stage.Resize(1, 1);
        _easel.Camera.Viewport = new(0.2f, 0, 0.3f, 1);
        Assert.Equal([Red], _easel.Look().Pixels);

        _easel.Stage.Resize(Side, Side);
        _easel.Camera.Viewport = RectF.Unit;
        Assert.All(_easel.Look().Pixels, pixel => Assert.Equal(Red, pixel));
        Assert.Empty(log.Messages);
    }

    static Material Stencil(int comparison, int operation, int colorMask)
    {
        Material material = Material.DefaultUI.Clone();
        material.Set(ShaderProp.Stencil, 1);
        material.Set(ShaderProp.StencilComp, comparison);
        material.Set(ShaderProp.StencilOp, operation);
        material.Set(ShaderProp.ColorMask, colorMask);
        material.Set(ShaderProp.UseUIAlphaClip, 1);
        return material;
    }
}
