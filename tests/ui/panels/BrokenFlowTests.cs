using Lanternloft.Text;
using Lanternloft.UI;
using Xunit.Sdk;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class BrokenFlowTests
{
    static readonly ModalForm _question = ModalForm.Notice(TextForm.Literal("Tea?"));

    [Fact]
    public void A_question_with_content_cannot_get_stuck() => FlowBreaker.Run(
        stage => stage.Get<ModalOpener>().PromptAsync(_question, AddressUtils.Of("SamplePicture")), "YesButton");

    [Fact]
    public void A_screen_with_a_popup_of_its_own_cannot_get_stuck() => FlowBreaker.Run(async stage =>
    {
        var popups = stage.Get<PopupStack>();
        SceneObject screen = await stage.Get<ActivityManager>().OpenAsync(AddressUtils.Of("SampleScreen"));
        SceneObject popup = await popups.OpenAsync(AddressUtils.Of("SampleThirdPopup"), owner: screen.Node);
        await popup.OnExitAsync();
    }, "Tiptoe", "LeaveButton");

    [Fact]
    public void The_breaker_finds_a_hold_that_a_cancellation_leaks() => AssertFinds("frame 6", "held: Spinner", async stage =>
    {
        (Spinner spinner, CancellationToken closed) = (stage.Get<Spinner>(), stage.Get<ScopeCancellation>().Token);
        await Wait.Seconds(0.1, closed);
        Hold hold = spinner.Scope();
        await Wait.Seconds(0.1, closed);
        hold.Dispose();
    });

    [Fact]
    public void The_breaker_finds_a_popup_that_only_a_failed_load_leaves_open() =>
        AssertFinds("load of SamplePicture", "still rented", async stage =>
        {
            SceneObject popup = await stage.Get<PopupStack>().OpenAsync(AddressUtils.Of("SampleThirdPopup"));
            await B.Template(AddressUtils.Of("SamplePicture"));
            popup.ExitUnlessLeft();
        });

    [Fact]
    public void The_breaker_finds_a_veil_that_stays_down() => AssertFinds("frame 6", "still down", async stage =>
    {
        CancellationToken closed = stage.Get<ScopeCancellation>().Token;
        await Wait.Seconds(0.1, closed);
        var veil = new SceneObject("Veil", stage.Root.TransitionRoot);
        await Wait.Seconds(0.1, closed);
        veil.SetActive(false);
    });

    [Fact]
    public void The_breaker_fails_a_load_that_nobody_awaits() => AssertFinds("load of SamplePicture", "held: Spinner", stage =>
    {
        Hold hold = stage.Get<Spinner>().Scope();
        if (B.TemplateSync(AddressUtils.Of("SamplePicture")) is not null) hold.Dispose();
        return Task.CompletedTask;
    });

    [Theory]
    [InlineData(3)]
    [InlineData(30)]
    public void The_breaker_sees_the_waits_after_a_polling_loop_and_beside_one(int polls) =>
        AssertFinds("home closed", "still down", async stage =>
        {
            CancellationToken closed = stage.Get<ScopeCancellation>().Token;
            Task polling = PollAsync();
            await Task.WhenAny(polling, Wait.Frames(10).AsTask());
            var veil = new SceneObject("Veil", stage.Root.TransitionRoot);
            await Wait.Frames(5, closed);
            veil.SetActive(false);

            async Task PollAsync()
            {
                for (int i = 0; i < polls; i++) await Wait.Frame();
            }
        });

    static void AssertFinds(string where, string what, Func<HomeStage, Task> flow)
    {
        string report = Assert.ThrowsAny<XunitException>(() => FlowBreaker.Run(flow)).Message;
        Assert.Contains(where, report);
        Assert.Contains(what, report);
    }
}
