using static Lanternloft.Tests.Engine.Easel;

namespace Lanternloft.Tests.Engine;

/// <summary>Every case starts from a picture that has come to rest, and changes one thing.</summary>
[Collection(typeof(SharedState))]
public sealed class RestingTests : IDisposable
{
    static readonly Dictionary<string, Action<RestingTests>> _changes = new()
    {
        ["an element moves"] = s => s._box.Node.LocalPosition += Vector3.UnitX * 5,
        ["an element is switched off"] = s => s._box.SceneObject.SetActive(false),
        ["the last element of a batch is destroyed"] = s => s._neighbour.SceneObject.DestroyNow(),
        ["pixels are uploaded"] = s =>
        {
            s._corners.Pixels.Fill(Green);
            s._corners.Upload();
        },
        ["a texture is smoothed"] = s => s._corners.Filter = TextureFilter.Bilinear,
        ["a texture is destroyed"] = s => s._corners.DestroyNow(),
        ["a material is tinted"] = s => s._material.Set(ShaderProp.Color, Blue),
        ["a material stops writing colours"] = s => s._material.Set(ShaderProp.ColorMask, 0),
        ["a world renderer moves"] = s => s._figure.Node.Position += Vector3.UnitY * 5,
        ["a world renderer gets a mesh that the card already has"] = s => s._figure.Mesh = s._small,
        ["the background changes"] = s => s._easel.Camera.Background = Blue,
        ["the camera stops"] = s => s._easel.Camera.Enabled = false,
        ["the viewport moves"] = s => s._easel.Camera.Viewport = new(0.25f, 0, 1, 1),
        ["the window grows"] = s => s._easel.Stage.Resize(Side + 1, Side),
        ["a shown texture is drawn into"] = s => Fill(s._target, Green),
        ["a filter is put on"] = s => GameWindow.Filter = (_, target) => Fill(target!, Green),
    };

    readonly Easel _easel = new();
    readonly Texture _corners = Corners();
    readonly RenderTexture _target = new(2, 2);
    readonly Material _material = new(Shader.Get("world_sprite"));
    readonly Mesh _small = Quad(new(0, 0, 4, 4), Red);
    readonly ElementRenderer _box;
    readonly ElementRenderer _neighbour;
    readonly MeshRenderer _figure;

    public RestingTests()
    {
        _easel.Box(new(40, 40, 16, 16), White, texture: _target);
        _box = _easel.Box(new(0, 40, 16, 16), White, texture: _corners);
        _neighbour = _easel.Box(new(20, 40, 16, 16), White, texture: _corners);
        _figure = new SceneObject("Figure").Add<MeshRenderer>();
        (_figure.Mesh, _figure.Materials) = (_small, [_material]);
        Fill(_target, Red);
        _easel.Stage.Step();

        _figure.Mesh = Quad(new(0, 0, 16, 16), White);
        _easel.Stage.Pass(seconds: 0.5);
    }

    public static TheoryData<string> Changes => [.. _changes.Keys];

    public void Dispose() => _easel.Dispose();

    [Fact]
    public void A_resting_picture_is_not_drawn_again_but_stays_and_is_still_seen()
    {
        Assert.Equal(default, _easel.CountFrame());
        Assert.Equal(0, Trials.Allocations.Of(() => _easel.Stage.Step()));
        Assert.Equal((White, true), (_easel.Look()[8, 8], _figure.IsVisible));
    }

    [Theory, MemberData(nameof(Changes))]
    public void Any_change_shows_in_the_next_frame(string change)
    {
        Color32[] before = _easel.Look().Pixels;
        Assert.True(FramePainter.IsResting);

        _changes[change](this);

        Assert.NotEqual(before, _easel.Look().Pixels);
        Assert.False(FramePainter.IsResting);
    }

    static void Fill(RenderTexture target, Color32 color)
    {
        var list = new DrawList();
        list.SetTarget(target);
        list.Clear(color);
        list.Run();
    }
}
