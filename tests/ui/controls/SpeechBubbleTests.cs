using Lanternloft.Text;
using Lanternloft.UI;
using Side = Lanternloft.UI.UISpeechBubble.TailSide;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class SpeechBubbleTests : GraphicFixture
{
    readonly SpeechBubble _bubble;
    readonly UISpeechBubble _body;
    readonly LText _label;

    public SpeechBubbleTests()
    {
        _bubble = With(Stage.Show<SpeechBubble>("SpeechBubble"), "minSize", new Vector2(300, 130));
        _body = With(With(_bubble.SceneObject.GetDown<UISpeechBubble>()!, "style", SpeechBubbleStyle.R32_Sharp), "tailAlong", 0f);
        _label = With(_bubble.SceneObject.GetDown<LText>()!, "role", TypeRole.Body);
    }

    RectF Body => new(_body.Node.LocalPosition.XY() + _body.Rect!.LocalRect.Min, _body.Rect.LocalRect.Size);

    [Theory]
    [InlineData(Side.Down, -160, 21, 300, 151)]
    [InlineData(Side.Up, -160, -151, 300, 151)]
    [InlineData(Side.Left, 21, -75, 321, 130)]
    [InlineData(Side.Right, -321, -75, 321, 130)]
    public void An_empty_bubble_has_its_least_size_and_stands_on_its_tip(Side side, float x, float y, float width, float height)
    {
        With(With(_body, "side", side), "tailAlong", 10f);
        Say("");

        Assert.Equal(new Vector2(x, y), Vector2.Round(Body.Min));
        Assert.Equal(new Vector2(width, height), _bubble.Rect!.LocalRect.Size);
        Assert.Equal(Vector2.Zero, Vector2.Round(_body.Node.LocalPosition.XY() + _body.Tip));
    }

    [Fact]
    public void It_grows_with_its_text_and_its_tail_stays_on_the_straight_edge()
    {
        Say("A rather long line of speech");
        _bubble.Slide = 9999;
        Stage.Step();

        Assert.Equal(_label.preferredWidth + 100, Body.Width, 0.01f);
        Assert.Equal(1, _label.TextGen.Lines.Length);
        Assert.Equal(32 + _body.TailBase / 2, Body.XMax, 0.01f);
        Assert.Equal(Body.X, _bubble.BodySpan(_bubble.Slide).Low, 0.01f);
    }

    [Fact]
    public void A_wrapping_bubble_grows_upwards_as_far_as_it_may()
    {
        With(With(With(_bubble, "fit", SpeechBubble.Fit.Width), "size", new Vector2(500, 260)), "growUp", true);
        With(_body, "side", Side.Left);

        Say(string.Concat(Enumerable.Repeat("purr ", 60)));

        Assert.Equal(new RectF(21, -65, 500, 260), Body);
    }

    [Theory]
    [InlineData(-10, 10, 0)]
    [InlineData(0, 130, 30)]
    [InlineData(-120, 0, -20)]
    [InlineData(-110, 150, 20)]
    public void A_span_slides_between_its_bounds_or_is_centred_on_them(float low, float high, float slide) =>
        Assert.Equal(slide, SpeechBubble.SlideWithin((low, high), -100, 100));

    void Say(string words)
    {
        _label.SetLiteral(words);
        Stage.Step();
    }
}
