using Lanternloft.UI;
using static Lanternloft.Tests.UI.TestClips;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class SwfClipTests
{
    readonly Mesh _mesh = new();

    [Fact]
    public void Frame_data_has_its_fixed_layout()
    {
        byte[] data = Convert.FromHexString(
            "1A000000 20000000 22000000 30000000 44000000 0100 0100 0100".Replace(" ", "") + "000001000000" + "0000"
            + "001000E0004000C0004000200080" + "070000000000010001000000" + "00F0000000100020" + "0000");
        SwfClipView.Validate(data, shapeCount: 1);
        var view = new SwfClipView(data);

        SwfSequence sequence = view.FindSequence(new(7))!.Value;
        SwfDraw draw = view.Draw(view.DrawRefs(view.Frame(view.Frames(sequence)[0]))[0]);

        Assert.Equal((true, new Box3(new(-1, 0, 0), new(1, 2, 0))), (sequence.Masked, sequence.Bounds));
        Assert.Equal((new Matrix3x2(1 / 16f, 1 / 64f, -1 / 64f, 1 / 32f, 1, -2), 128), (draw.Matrix.ToMatrix(), (int)draw.Alpha));
    }

    [Fact]
    public void What_a_clip_lacks_is_named()
    {
        SwfClip clip = Walking();

        Assert.Equal("9", Assert.Throws<KeyNotFoundException>(() => clip.GetSequence(new(9))).Message);
        Assert.Equal("frame 5 of 5 in sequence 1",
            Assert.Throws<IndexOutOfRangeException>(() => clip.FrameIdAt(clip.GetSequence(Walk), 5)).Message);
        Assert.Equal("frame 2 of 2", Assert.Throws<IndexOutOfRangeException>(() => clip.BuildMesh((SwfFrameId)2, _mesh)).Message);
    }

    [Fact]
    public void Damaged_tables_are_refused_at_once_or_do_no_harm()
    {
        Mesh catalog = Walking().Mesh;
        int refused = 0;
        foreach (byte[] data in Damage.EveryWay(Walking().Data))
        {
            if (Record.Exception(() => SwfClipView.Validate(data, shapeCount: 1)) is { } error)
            {
                Assert.IsType<InvalidDataException>(error);
                refused++;
                continue;
            }

            var clip = new SwfClip { Atlas = null, Mesh = catalog, Data = data, Mask = Texture.White };
            foreach (SwfSequence sequence in clip.View().Sequences)
                foreach (SwfFrameId id in clip.View().Frames(sequence)) clip.BuildMesh(id, _mesh);
        }
        Assert.NotEqual(0, refused);
    }

    [Theory]
    [InlineData(8, 0, 0, 0, new[] { 8 })]
    [InlineData(8, 0, 2, 2, new[] { 8 })]
    [InlineData(8, 3, 0, 5, new[] { 3, 5 })]
    [InlineData(8, 3, 1, 0, new[] { 3, 1, 4 })]
    [InlineData(8, 3, 1, 2, new[] { 3, 2, 2 })]
    [InlineData(6, 2, 1, 3, new[] { 2, 3 })]
    [InlineData(0, 0, 0, 0, new[] { 0 })]
    public void Each_group_is_a_part_and_the_mask_is_not_drawn(int draws, byte first, byte second, byte third, int[] expected)
    {
        OfFrame([.. Enumerable.Repeat(Square(), draws)], new(first, second, third), Texture.White).BuildMesh(0, _mesh);

        Assert.Equal(expected, Enumerable.Range(0, _mesh.PartCount).Select(part => _mesh.GetPart(part).VertexCount / 4));
    }

    [Fact]
    public void A_mirrored_draw_keeps_its_winding()
    {
        OfFrame([Square(), Square(x: -2, width: -1)]).BuildMesh(0, _mesh);

        Assert.Equal([0, 2, 3, 3, 1, 0, 4, 5, 7, 7, 6, 4], _mesh.ReadIndices<ushort>().ToArray());
        Assert.Equal(-3, _mesh.Bounds.Min.X, tolerance: 0.001);
    }

    [Fact]
    public void A_canvas_mesh_holds_tint_scale_and_the_place_in_the_mask()
    {
        SwfClip clip = OfFrame([Square(alpha: 128), Square(x: 1), Square(x: 1.5f)], new(1, 1, 1), new Texture(100, 100));

        clip.BuildCanvasMesh(0, new(255, 0, 0, 128), scale: 100, _mesh);

        Assert.Equal(new Vector4(1, 0, 0, 64 / 255f), _mesh.ValueOf(VertexAttribute.Color, 0));
        Assert.Equal(new Vector4(0, 0, -10000, -10000), _mesh.ValueOf(VertexAttribute.Uv0, 3));
        Assert.Equal(new Vector4(0, 0, 1.5f, 1), _mesh.ValueOf(VertexAttribute.Uv0, 7));
        Assert.Equal(new Vector3(150, 0, 0), _mesh.PositionOf(4));
    }

    [Fact]
    public void A_frame_that_fails_leaves_the_mesh_alone()
    {
        OfFrame([Square()]).BuildMesh(0, _mesh);
        int version = _mesh.Version;
        SwfClip maskless = OfFrame([Square(), Square(), Square()], new(1, 1, 1));

        Assert.Contains("without a mask", Assert.Throws<InvalidOperationException>(() => maskless.BuildMesh(0, _mesh)).Message);
        Assert.Equal(version, _mesh.Version);
    }

    [Theory]
    [InlineData(new[] { 0.1f, 0.1f, 0.1f, 0.1f, 0.1f, 9 }, "Preserve FrameChanged FrameChanged Ended Preserve Preserve")]
    [InlineData(new[] { 1f, 0, 0, 0 }, "FrameChanged FrameChanged Ended Preserve")]
    public void The_timer_takes_one_step_an_update_and_ends_once(float[] steps, string expected)
    {
        var timer = new SwfFrameTimer(frameCount: 3, frameRate: 8);

        Assert.Equal(expected, string.Join(' ', steps.Select(seconds => timer.Update(seconds))));
    }

    [Fact]
    public void An_empty_sequence_is_refused_when_it_is_set() =>
        Assert.Throws<ArgumentOutOfRangeException>(() => SwfFrameYielder_Single.Create(Walking(), Nothing));
}
