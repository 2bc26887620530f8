using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class HandRestTests : IDisposable
{
    readonly UIStage _stage = new();
    readonly HandRest _rest;
    int _clicks;

    public HandRestTests()
    {
        _rest = _stage.Add<HandRest>(400, 400);
        SceneObject button = _stage.Add<UIHitArea>(200, 200, _rest.Node).SceneObject;
        button.Add<Clickable>().OnClick += _ => _clicks++;
        button.Add<ClickOnKey>();
        _stage.Step();
    }

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_button_below_it_answers_once_the_hand_has_rested(bool byKey)
    {
        for (int press = 0; press < 6; press++)
        {
            Press();
            _stage.Pass(0.25);
        }
        Assert.Equal((0, false), (_clicks, _rest.IsNew));

        _stage.Pass(0.2);
        Press();
        Press();
        Assert.Equal(2, _clicks);

        void Press()
        {
            if (byKey) _stage.Tap(Key.Enter);
            else _stage.Click(new Vector2(270, 480));
        }
    }

    [Fact]
    public void The_moment_begins_when_input_is_free()
    {
        using (_stage.Root.Input.Lock.Lock()) _stage.Pass(1);
        _stage.Pass(0.3);
        Assert.NotNull(HandRest.AwaitedOn(_rest.SceneObject));

        _stage.Pass(0.2);
        Assert.Null(HandRest.AwaitedOn(_rest.SceneObject));
    }
}
