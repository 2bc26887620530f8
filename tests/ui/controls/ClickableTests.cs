using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class ClickableTests : IDisposable
{
    static readonly Vector2 _middle = new(270, 480);

    readonly UIStage _stage = new();
    readonly List<string> _heard = [];
    readonly Clickable _button;

    public ClickableTests()
    {
        _button = _stage.Add<UIHitArea>(200, 200).SceneObject.Add<Clickable>();
        _button.SceneObject.Add<Handler>(handler => handler.Heard = _heard);
        _button.OnClick += _ => _heard.Add("event");
        _stage.Step();
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Feedback_is_told_first_and_the_event_last()
    {
        _button.SceneObject.Add<Feedback>(feedback => feedback.Heard = _heard);

        _stage.Click(_middle);

        Assert.Equal(["pressed", "released", "feedback", "click", "event"], _heard);
    }

    [Fact]
    public void A_press_during_which_it_was_switched_off_is_released_without_a_click()
    {
        _stage.Press(_middle);
        _button.SetInteractable(false);
        _button.SetInteractable(true);
        _stage.Release(_middle);

        Assert.Equal(["pressed", "released"], _heard);
    }

    [Fact]
    public void A_press_that_ends_just_as_the_window_loses_the_focus_is_released_without_a_click()
    {
        _stage.Press(_middle);
        _stage.Session.Post(new InputEvent(InputKind.MouseUp, _middle));
        _stage.Session.SetFocus(false);
        _stage.Step();

        Assert.Equal(["pressed", "released"], _heard);
    }

    [Fact]
    public void A_button_that_is_held_off_is_clicked_by_code_once_that_is_over()
    {
        _button.HoldOff(0.15f);
        Task clicked = _button.ProxyClickAsync(CancellationToken.None, ProxyTapFeedback.Muted);
        _stage.Click(_middle);
        Assert.Empty(_heard);

        _stage.Finish(clicked);
        Assert.Equal(["muted", "event"], _heard);
    }

    [Fact]
    public void Waiting_for_a_button_that_goes_ends_as_cancelled()
    {
        _button.SetInteractable(false);
        Task clicked = _button.ProxyClickAsync(CancellationToken.None);
        _button.SceneObject.Destroy();

        Assert.ThrowsAny<OperationCanceledException>(() => _stage.Finish(clicked));
    }

    [Fact]
    public void It_follows_the_groups_that_come_and_go_above_it()
    {
        CanvasGroup group = _stage.Add<CanvasGroup>(500, 500);
        group.Interactable = false;
        Assert.True(_button.IsInteractable());

        _button.Node.SetParent(group.Node);
        Assert.False(_button.IsInteractable());

        group.Interactable = true;
        Assert.True(_button.IsInteractable());
    }

    sealed class Handler : Component, IClickablePressedHandler, IClickableReleasedHandler, IClickableClickHandler
    {
        public List<string> Heard { get; set; } = [];

        public void OnPressed(Clickable clickable, UIPointerData pointer) => Heard.Add("pressed");

        public void OnReleased(Clickable clickable, UIPointerData pointer) => Heard.Add("released");

        public void OnClick(Clickable clickable, UIPointerData pointer) =>
            Heard.Add(pointer is MutedProxyClick ? "muted" : "click");
    }

    sealed class Feedback : Component, IClickableClickHandler, IClickableFeedback
    {
        public List<string> Heard { get; set; } = [];

        public void OnClick(Clickable clickable, UIPointerData pointer) => Heard.Add("feedback");
    }
}
