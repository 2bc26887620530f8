using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class AnimatedPressTests : IDisposable
{
    readonly Workbench _bench = new();

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void An_animator_shows_the_press_and_a_tap_within_one_frame_does_not_leave_it_pressed()
    {
        var button = _bench.Clip("Key", """
            <graph>
              <state name="Normal"/>
              <state name="Pressed"><rect scale="0 0.9"/></state>
              <transition from="Normal" to="Pressed" trigger="Pressed"/>
              <transition from="Pressed" to="Normal" trigger="Normal"/>
            </graph>
            """).Spawn<Clickable>("""
            <rect><Animator graph="Key"/><Clickable/><ClickFeedback anim="Animator" animator="."/></rect>
            """);
        ClickFeedback feedback = button.SceneObject.Get<ClickFeedback>()!;

        Assert.Equal(0.9f, ScaleAfter(Press));
        Assert.Equal(1, ScaleAfter(Release));
        Assert.Equal(1, ScaleAfter(Press, Release));
        Assert.Equal(0.9f, ScaleAfter(Press));

        void Press() => ((IClickablePressedHandler)feedback).OnPressed(button, null!);

        void Release() => ((IClickableReleasedHandler)feedback).OnReleased(button, null!);

        float ScaleAfter(params Action[] moves)
        {
            foreach (Action move in moves) move();
            _bench.Step(3);
            return button.Node.LocalScale.X;
        }
    }
}
