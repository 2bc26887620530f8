using static Lanternloft.Tests.Engine.Easel;
using GLEnum = Silk.NET.OpenGL.GLEnum;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class OffScreenTests : IDisposable
{
    static readonly Color32[] _corners = [Red, Green, Blue, White];

    readonly Easel _easel = new();
    readonly DrawList _list = new();
    readonly RenderTexture _target = new(2, 2, TextureFilter.Point);

    public OffScreenTests()
    {
        _list.SetTarget(_target);
        _list.Ortho(center: new(11, 21), size: new(2, 2));
    }

    public void Dispose() => _easel.Dispose();

    [Fact]
    public void An_asymmetric_picture_is_never_turned_over_on_its_way_to_pixels_a_file_or_the_screen()
    {
        var props = new DrawProps();
        props.Set(ShaderProp.MainTex, Corners());
        _list.Draw(Quad(new(0, 0, 2, 2), White), Matrix4x4.CreateTranslation(10, 20, 99), Material.DefaultUI, props: props);
        var second = new RenderTexture(2, 2, TextureFilter.Point);
        _list.Copy(_target, second);
        _list.Run();

        Assert.Equal(_corners, PixelsOf(second));
        Assert.Equal(_corners, PictureFile.Decode(second.ToPng())!.Pixels);

        _easel.Box(Whole, White, texture: second);
        Screenshot shot = _easel.Look();
        Assert.Equal(_corners, new[] { shot[0, 0], shot[63, 0], shot[0, 63], shot[63, 63] });
    }

    [Fact]
    public void Off_screen_pictures_come_out_premultiplied_and_their_files_straight()
    {
        _list.Clear(Color.Clear);
        _list.Draw(Quad(new(10, 20, 2, 2), Red with { A = 102 }), Matrix4x4.Identity, Material.DefaultUI);
        _list.Run();

        Assert.Equal(new(102, 0, 0, 102), PixelsOf(_target)[0]);
        Assert.Equal(Red with { A = 102 }, PictureFile.Decode(_target.ToPng())!.Pixels[0]);
    }

    [Fact]
    public void A_list_takes_its_values_when_they_are_recorded_and_is_empty_after_running()
    {
        Material material = Material.DefaultUI.Clone();
        var props = new DrawProps();
        Mesh pixel = Quad(new(10, 20, 1, 1), White);
        _list.Draw(pixel, Matrix4x4.Identity, material, props: props);
        material.Set(ShaderProp.Color, Red);
        _list.Draw(pixel, Matrix4x4.CreateTranslation(1, 0, 0), material, props: props);
        props.Set(ShaderProp.Color, Green);
        _list.Draw(pixel, Matrix4x4.CreateTranslation(0, 1, 0), material, props: props);
        props.Set(ShaderProp.Color, Blue);
        _list.Run();
        Assert.Equal([White, Red, Green, default], PixelsOf(_target));

        DrawCounts before = DrawCounts.Total;
        _list.Run();
        Assert.Equal(before, DrawCounts.Total);
    }

    [Fact]
    public void A_global_texture_and_a_vertex_stage_reach_a_shader_that_draws_a_renderer()
    {
        var lookUp = new Material(new Shader("look_up", """
            uniform sampler2D _TestTable;
            vec4 shade() { return texture(_TestTable, v_extra.xy); }
            #pragma vertex
            uniform vec2 _Place = vec2(0.75, 0.25);
            void prepare() { v_extra.xy = _Place; }
            """));
        _list.SetGlobal(ShaderProp.Of("_TestTable"), Corners());
        _list.Draw(_easel.Sheet(Blue), lookUp);
        _list.Run();

        Assert.Equal(Green, PixelsOf(_target)[0]);
    }

    [Fact]
    public void A_disabled_copy_of_a_camera_renders_into_its_target_at_once()
    {
        _easel.Sheet(White).Sprite = new(Corners(), pixelsPerUnit: 2f / Side);
        Camera copy = new SceneObject("Copy").Add<Camera>(camera => camera.Enabled = false);
        copy.CopyFrom(_easel.Camera);
        copy.Target = _target;
        copy.Render();

        Assert.Equal(_corners, PixelsOf(_target));
    }

    [Fact]
    public void The_window_filter_runs_once_on_the_finished_picture_and_a_capture_may_leave_it_out()
    {
        var swap = new Material(new Shader("swap", """
            #pragma blend replace
            uniform mat4 _Correction;
            vec4 shade() { return _Correction * texture(_MainTex, v_uv.xy); }
            """));
        Matrix4x4 redToGreen = Matrix4x4.Identity with { X = Vector4.UnitY, Y = Vector4.UnitZ, Z = Vector4.UnitX };
        swap.Set(ShaderProp.Of("_Correction"), redToGreen);
        GameWindow.Filter = (source, target) =>
        {
            _list.Copy(source, target, swap);
            _list.Run();
        };
        _easel.Box(new(0, 0, 32, 32), Red);
        new SceneObject("Second").Add<Camera>(camera => (camera.Clear, camera.Depth) = (CameraClear.None, 1));

        Assert.Equal(Green, _easel.Look()[0, 0]);
        Texture small = FramePainter.Capture(filtered: false, longestSide: 8);
        Assert.Equal((8, Red, Black), (small.Width, small.Pixels[0], small.Pixels[^1]));
    }

    [Fact]
    public void A_filter_that_throws_is_logged_and_the_picture_shown_without_it()
    {
        using var log = new LogCapture();
        GameWindow.Filter = (_, _) => throw new InvalidOperationException("no table");
        _easel.Box(Whole, Red);

        Assert.Equal(Red, _easel.Middle());
        Assert.Contains("no table", log.Messages[0]);
    }

    [Fact]
    public void The_window_gets_the_frame_upright_and_a_host_layer_over_it_that_no_capture_shows()
    {
        _easel.Box(Whole, White, texture: Corners());
        _easel.Stage.Step();
        FramePainter.Present();
        FramePainter.DrawOver(Picture(1, default, new(0, 128, 0, 128)));

        var shown = new Screenshot(new Color32[Side * Side], Side, Side);
        Gpu.Gl.BindFramebuffer(GLEnum.ReadFramebuffer, 0);
        Gpu.Gl.ReadPixels(0, 0, Side, Side, GLEnum.Rgba, GLEnum.UnsignedByte, out shown.Pixels[0]);
        Assert.Equal(Red, shown[0, 0]);
        AssertNear(new(0, 128, 127), shown[0, 63]);
        Assert.Equal(Blue, _easel.Look()[0, 63]);
    }

    [Fact]
    public void A_returned_texture_is_rented_again_for_the_same_size_only()
    {
        RenderTexture first = RenderTexture.Rent(31, 17);
        RenderTexture.Return(first);

        Assert.Throws<InvalidOperationException>(() => RenderTexture.Return(first));
        Assert.NotSame(first, RenderTexture.Rent(17, 31));
        Assert.Same(first, RenderTexture.Rent(31, 17));
    }

    [Fact]
    public void What_a_fade_was_drawn_into_is_freed_soon_after_it()
    {
        CanvasGroup group = _easel.Box(Whole, White).SceneObject.Add<CanvasGroup>(added => added.FadesAsOne = true);
        group.Alpha = 0.5f;
        _easel.Stage.Step();
        RenderTexture layer = RenderTexture.Rent(Side, Side);
        RenderTexture.Return(layer);
        Assert.True(layer.IsCreated);

        _easel.Stage.Pass(seconds: 2);
        Assert.False(layer.IsDestroyed);

        group.Alpha = 1;
        _easel.Stage.Pass(seconds: 2);
        Assert.True(layer.IsDestroyed);
    }

    static Color32[] PixelsOf(RenderTexture picture)
    {
        var copy = new Texture(1, 1);
        picture.CopyTo(copy);
        return copy.Pixels.ToArray();
    }
}
