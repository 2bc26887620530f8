using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class DevLetterTests
{
    [Theory]
    [InlineData("StoryAt 3", false)]
    [InlineData("StoryAt 4", true)]
    [InlineData("StoryAt 4; Flag DevLetterRewardClaimed", false)]
    public void The_letter_waits_from_the_fourth_wish_until_its_gift_is_taken(string steps, bool waits)
    {
        using var stage = new SettingsStage(steps);
        SceneObject panel = stage.Scopes.Home.InstantiateTemplate(B.LoadSync<Template>(Address.HomePanel)!, stage.Root.Content);

        Assert.Equal(waits, panel.Node.FindDeep("DevLetter")!.FindDeep("Container")!.SceneObject.ActiveSelf);
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(150, 3)]
    public void A_letter_takes_a_third_page_only_if_its_words_need_one(int words, int pages)
    {
        using var stage = new SettingsStage();
        var popups = stage.Get<PopupStack>();
        SceneObject letter = stage.Finish(popups.OpenDeactivatedAsync(Address.DevLetter));
        string text = string.Join(' ', Enumerable.Repeat("purr", words));
        foreach (string paragraph in (string[])["First", "Second", "Third"])
            letter.Node.FindDeep(paragraph)!.SceneObject.Get<LText>()!.SetLiteral(text);
        popups.Activate(letter);

        stage.Walk($"expect Front/Number 1/{pages}", "tap Arrows/Prev");
        stage.Walk("wait ClaimButton", $"expect Back/Number {pages}/{pages}");
        stage.Walk("tap Arrows/Next", "wait Front", pages == 3 ? "see Middle/Sketch" : "see Back/Sketch");
    }

    [Fact]
    public void The_gift_reaches_the_counters_though_the_letter_is_closed_at_once_and_is_paid_only_once()
    {
        using var stage = new SettingsStage("GoldAt 10; PencilAt 1");
        stage.Open(Address.DevLetter);
        stage.Walk("tap Arrows/Prev", "tap ClaimButton", "key Escape", "+5 gone DevLetter");

        SceneObject again = stage.Open(Address.DevLetter);
        Assert.Null(again.Node.FindDeep("First")!.SceneObject.Get<CanvasGroup>());
        stage.Walk("tap Arrows/Prev", "expect ClaimButton Enjoy!");
        stage.Pass(seconds: 1);
        stage.Click(again.Node.FindDeep("ClaimButton")!.SceneObject.Get<Clickable>()!);

        Assert.Equal((15, 4), (stage.Player.Wallet.Gold.Val, stage.Player.PencilState.Pencil.Value));
        Assert.Equal(15, stage.Get<DisplayValues>()[CurrencyType.Gold].Value);
        Assert.DoesNotContain(stage.Log.Entries, entry => entry.Kind != LogKind.Message);
    }
}
