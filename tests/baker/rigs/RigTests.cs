using Lanternloft.Baker;
using Lanternloft.UI;

namespace Lanternloft.Tests.Baker;

public sealed class RigTests : IDisposable
{
    const string Figure = """
        <svg viewBox="-200 -200 400 400">
          <g class="part" id="Arm" transform="translate(100 0)">
            <rect width="50" height="10" fill="#FF0000"/>
            <include file="hand.txt"/>
          </g>
        </svg>
        """;

    const string Hand = """
        <svg>
          <g class="part" id="HandOpen" transform="translate(50 0)"><circle r="9" fill="#00FF00"/></g>
          <g class="part" id="HandShut" transform="translate(50 0)" opacity="0"><circle r="5" fill="#0000FF"/></g>
        </svg>
        """;

    readonly TestBake _bake = new TestBake(new RigStep())
        .Write("rigs/folk/Imp.svg", Figure).Write("rigs/folk/hand.txt", Hand);

    public void Dispose() => _bake.Dispose();

    [Theory]
    [InlineData("""<part name="Arm" angle="0 0, 2 90"/>""", 1, -0.5)]
    [InlineData("""<part name="Arm" y="0 0, 4 -40"/>""", 1.5, 0.2)]
    [InlineData("""<part name="Arm" x="wave 10 8"/><part name="Arm Tail?" x="5" width="2"/>""", 2.15, 0)]
    public void A_part_carries_its_inner_parts_around_its_pivot(string tracks, float x, float y)
    {
        SwfClip clip = Bake($"""<sequence name="Go" frames="4">{tracks}</sequence>""");

        Vector2 hand = DrawsOf(clip, frame: 2)[1].Matrix.ToMatrix().Translation;

        Assert.InRange(Vector2.Distance(hand, new(x, y)), 0, 0.001f);
    }

    [Fact]
    public void A_layer_begins_where_it_is_put_and_equal_frames_are_stored_once()
    {
        SwfClip clip = Bake("""
            <motion name="Grab"><look of="Hand" is="0 Shut, 2 -"/></motion>
            <sequence name="Go" frames="4" with="Grab@1"/>
            """);

        Assert.Equal([1, 2, 2, 1], Enumerable.Range(0, 4).Select(frame => (int)DrawsOf(clip, frame)[1].MeshIndex));
        Assert.Equal([0, 1, 1, 0], clip.View().Frames(clip.View().Sequences[0]).ToArray().Select(id => (int)id));
    }

    [Theory]
    [InlineData("""<part name="Arn" x="1"/>""", "There is no part 'Arn'. Did you mean 'Arm'?")]
    [InlineData("""<part name="Arm" angel="1"/>""", "There is no track 'angel'.")]
    [InlineData("""<part name="Arm" x="2 1, 1 0"/>""", "must follow each other")]
    [InlineData("""<part name="Arm" x="900"/>""", "does not fit a clip")]
    [InlineData("""<part name="Arm" shown="no"/>""", "shows nothing")]
    [InlineData("""<part if="hat" name="Arm" x="1"/>""", "There is no trait 'hat'.")]
    [InlineData("""<look of="Hand" is="Closed"/>""", "'Closed' is none of Open, Shut.")]
    public void Mistakes_in_motions_are_told(string track, string expected)
    {
        WriteMotions($"""<sequence name="Go" frames="1">{track}</sequence>""");

        string problem = Assert.Single(_bake.Problems());

        Assert.Contains("Imp.xml:1", problem);
        Assert.Contains(expected, problem);
    }

    [Fact]
    public void A_mistake_in_an_included_file_is_told_there()
    {
        WriteMotions("""<sequence name="Go" frames="1"/>""");
        _bake.Write("rigs/folk/hand.txt", Hand.Replace("#0000FF", "Bleu"));

        Assert.Contains("hand.txt:3: There is no colour 'Bleu'", Assert.Single(_bake.Problems()));
    }

    static SwfDraw[] DrawsOf(SwfClip clip, int frame)
    {
        SwfClipView view = clip.View();
        SwfFrameId id = clip.FrameIdAt(clip.GetSequence(SwfSequenceId.Of("Go")), (ushort)frame);
        return Array.ConvertAll(view.DrawRefs(view.Frame(id)).ToArray(), index => clip.View().Draw(index));
    }

    void WriteMotions(string motions) => _bake.Write("rigs/folk/Imp.xml", $"<motions>{motions}</motions>");

    SwfClip Bake(string motions)
    {
        WriteMotions(motions);
        _bake.Bake();
        return _bake.Load<SwfClip>("Imp_Clip");
    }
}
