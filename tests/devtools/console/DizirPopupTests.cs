using Lanternloft.Devtools;
using Lanternloft.Services;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class DizirPopupTests
{
    [Theory]
    [InlineData("Result", 133)]
    [InlineData("Ascension", 321)]
    [InlineData("", 190)]
    public void A_section_has_one_colour_on_every_device(string section, int hue) =>
        Assert.Equal(Color.FromHsv(hue / 360f, 0.15f, 0.22f), DizirPopup.SectionColor(section));

    [Fact]
    public void The_console_opens_on_a_testers_device_and_runs_what_is_clicked()
    {
        using var stage = HomeStage.WithTower(Players.At("StoryAt 6"));
        using var log = new LogCapture();
        stage.Pass(seconds: 10);
        stage.Finish(DizirPopupOpener.Get().OpenAsync());
        stage.Walk("gone DizirPopup");

        CandyCheck.SetCachedState(CandyCheck.State.State4);
        stage.Finish(DizirPopupOpener.Get().OpenAsync());
        stage.Walk("tap Gold_Add", "expect \"Gold Cans Added: 0 > 100\"");
        stage.Walk("key Right", "expect Cat_AddRegular \"Cat  Add Regular\"", "tap CRR");

        // A refusal is no error, and leaves the console open.
        stage.Walk("tap Pencil_InfiniteFor5Seconds", "expect Infinite.", "key End", "+0.5 tap RainbowPencil_OpenShortage");
        stage.Walk("expect Pencil_InfiniteOff", "see DizirPopup");
        Assert.DoesNotContain(log.Entries, entry => entry.Kind.IsFault);
    }
}
