using Lanternloft.Devtools;
using Lanternloft.Tests.Text;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.Devtools;

public sealed class LabelSightingTests : LabelFixture
{
    [Theory]
    [InlineData("Sofa", TextFit.BestFitNoWrap, "^$")]
    [InlineData("A sofa for thirty-six", TextFit.BestFitNoWrap, "shrinks to")]
    [InlineData("A sofa for thirty-six cats, all of them asleep", TextFit.WrapTruncate, "is cut off")]
    [InlineData("\uF8FE", TextFit.BestFitNoWrap, "lacks the letter")]
    public void What_a_player_would_see_go_wrong_is_told(string text, TextFit fit, string fault)
    {
        LText label = Label(200, 60, new { size = 48, fit });
        label.SetLiteral(text);
        Stage.Step();

        Assert.Matches(fault, string.Join(", ", Sight(label).Faults()));
    }

    [Fact]
    public void A_translation_may_not_go_where_the_English_text_did_not()
    {
        LText label = Label(200, 60, new { fit = TextFit.Overflow });
        label.SetLiteral("Sofa");
        Stage.Step();
        LabelSighting english = Sight(label);
        Assert.Empty(english.Strays(english, holder: null, neighbours: []));

        label.SetLiteral(string.Join(' ', Enumerable.Repeat("Sofa", 30)));
        Stage.Step();
        Assert.Equal(["leaves the window"], Sight(label).Strays(english, holder: null, neighbours: []));
    }

    [Fact]
    public void A_translation_keeps_to_its_card_and_clear_of_its_neighbours()
    {
        var card = Stage.Add<UISolid>(300, 100);
        LText label = Label(200, 60, new { fit = TextFit.Overflow }), neighbour = Label(100, 60);
        neighbour.Rect!.AnchoredPosition = new(250, 0);
        label.SetLiteral("Sofa");
        neighbour.SetLiteral("Bed");
        Stage.Step();
        LabelSighting english = Sight(label);
        Assert.Equal((card, null), (english.FindHolder(), Sight(neighbour).FindHolder()));

        label.SetLiteral("A sofa for thirty-six cats, all asleep");
        Stage.Step();
        Assert.Equal(["leaves UISolid"], Sight(label).Strays(english, card, neighbours: []));
        Assert.Equal(["runs into \"Bed\""], Sight(label).Strays(english, holder: null, [Sight(neighbour)]));
    }

    static LabelSighting Sight(LText label) => new(label, label.canvas!.Camera!);
}
