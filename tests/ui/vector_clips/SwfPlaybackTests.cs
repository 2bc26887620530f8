using Lanternloft.UI;
using static Lanternloft.Tests.UI.TestClips;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class SwfPlaybackTests : IDisposable
{
    static readonly Color32 _red = new(255, 0, 0), _black = new(0, 0, 0);

    readonly UIStage _stage = new();
    readonly UISolid _ground;

    public SwfPlaybackTests() => (_ground = _stage.Add<UISolid>(1000, 1000)).color = _black;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_looping_phasor_skips_frames_and_builds_only_those_that_differ()
    {
        SwfPhasor phasor = InWorld(Walking());
        phasor.Play(Walk);
        Mesh mesh = phasor.View.Renderer.Mesh!;
        int version = mesh.Version;

        phasor.Tick(0.2f);
        Assert.Equal((1, version), (phasor.View.currentFrame, mesh.Version));

        phasor.Tick(1.05f);
        Assert.Equal(0, phasor.View.currentFrame);
    }

    [Fact]
    public void A_phasor_rests_while_no_camera_sees_it()
    {
        SwfPhasor phasor = InWorld(Walking());
        phasor.Node.LocalPosition = new(9000, 0, 0);
        phasor.Play(Walk);
        _stage.Pass(0.3);
        Assert.Equal(0, phasor.View.currentFrame);

        phasor.Node.LocalPosition = default;
        _stage.Pass(0.3);
        Assert.Equal(2, phasor.View.currentFrame);
    }

    [Fact]
    public void A_looper_chains_sequences_without_losing_time_until_it_is_let_go()
    {
        SwfPhasor phasor = InWorld(Walking());
        phasor.loopMode = SwfPhasor.LoopModes.Once;
        var looper = new SwfRandomSequenceLooper(phasor);
        looper.SetSequences([Stand, Walk], [0, 1]);
        looper.Play(SwfEntry.Start);

        phasor.Tick(0.725f);
        phasor.Tick(0.03f);
        Assert.Equal((Walk, 1, true), (phasor.View.sequence, phasor.View.currentFrame, phasor.isPlaying));

        looper.DisposeWithoutStop();
        phasor.Tick(2);
        Assert.Equal((4, false), (phasor.View.currentFrame, phasor.isPlaying));
    }

    [Fact]
    public void A_player_plays_its_chain_in_one_texture_and_stays_on_the_last_frame()
    {
        var player = _stage.Add<UISwfPlayer>(0, 0);
        player.PlaySequences(Walking(), [Walk, Stand]);
        Assert.Equal([Color32.White, _black], Row(50, 150));
        var (texture, rebuilds) = (player.Graphic.mainTexture, UIRebuildQueue.RebuildCount);

        _stage.Pass(0.27);
        Assert.Equal([_black, Color32.White], Row(50, 150));

        _stage.Pass(2);
        Assert.Equal(Stand, player.CurrentSequence);
        Assert.Equal((texture, rebuilds), (player.Graphic.mainTexture, UIRebuildQueue.RebuildCount));
        Assert.Equal([Color32.White, _black], Row(50, 150));
    }

    [Fact]
    public void A_flattened_clip_fades_as_one_picture()
    {
        var view = _stage.Add<UISwfView>(0, 0);
        view.SetClip(OfFrame([Square(), Square(x: 0.5f)]), Stand);
        view.Graphic.color = new(1, 0, 0, 0.4f);

        Assert.Equal([new(102, 0, 0), new(102, 0, 0)], Row(25, 75));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Masked_draws_show_only_where_the_mask_is(bool inWorld)
    {
        var mask = new Texture(100, 100);
        for (int i = 0; i < mask.Pixels.Length; i++) mask.Pixels[i] = i % 100 < 50 ? Color32.White : default;
        SwfClip clip = OfFrame([Square(width: 0.5f), Square(x: 1), Square(x: 1)], new(1, 1, 1), mask);

        if (inWorld) InWorld(clip).View.tint = _red;
        else OnCanvas(clip).color = _red;

        Assert.Equal([_red, _black, _red, _black], Row(25, 75, 125, 175));
    }

    [Fact]
    public void Without_a_clip_nothing_is_shown()
    {
        SwfPhasor phasor = InWorld(Walking());
        UISwfGraphic graphic = OnCanvas(Walking());
        Assert.Equal([Color32.White], Row(50));

        phasor.View.SetClip(null, Stand);
        phasor.Play(Walk, SwfEntry.RandomPhase);
        graphic.SceneObject.Add<UISwfPlayer>().PlaySequences(null, [Walk]);

        Assert.Equal([_black], Row(50));
    }

    [Theory]
    [InlineData(2, 1, 1, 208, 112)]
    [InlineData(2, 1, 0.8, 208, 112)]
    [InlineData(30, 6, 1, 2048, 414)]
    [InlineData(0, 0, 0, 16, 16)]
    public void The_texture_grows_in_steps_up_to_a_limit(float width, float height, float density, int across, int up)
    {
        var layout = SwfTextureLayout.For(new(default, new(width, height, 0)), density);

        Assert.Equal((across, up), (layout.Width, layout.Height));
        Assert.True(layout.Area.Width >= width * 100 && layout.Area.Height >= height * 100);
    }

    SwfPhasor InWorld(SwfClip clip)
    {
        var phasor = new SceneObject("Figure", _ground.Node).Add<SwfPhasor>();
        phasor.Node.SetScaleXY(100);
        phasor.View.Renderer.SortingOrder = 1;
        phasor.View.SetClip(clip, Stand);
        return phasor;
    }

    UISwfGraphic OnCanvas(SwfClip clip)
    {
        var view = _stage.Add<UISwfView>(0, 0);
        view.SetClip(clip, Stand);
        return view.Graphic;
    }

    // The colours at these canvas units to the right of the origin, half way up the square.
    Color32[] Row(params int[] xs)
    {
        Screenshot shot = _stage.Look();
        return Array.ConvertAll(xs, x => shot[UIStage.CenterOf(_ground) + new Vector2(x, 50) / 2]);
    }
}
