using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class ShowingTests : IDisposable
{
    readonly Frames _frames = new();
    readonly CanvasGroup _group = new SceneObject("Thing", rect: true).Add<CanvasGroup>();

    (bool IsActive, double Alpha, double Scale) Look =>
        (_group.IsActive, Math.Round(_group.Alpha, 2), Math.Round(_group.Node.LocalScale.X, 2));

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Showing_again_calls_off_the_hiding()
    {
        var fade = FadeActivation.SetUp(_group, endAlpha: 0.8f, duration: 0.2f);
        Assert.Equal((false, 0, 1), Look);

        fade.Show();
        _frames.Pass(0.3);
        fade.Hide();
        _frames.Pass(0.1);
        fade.Show();
        _frames.Pass(0.3);
        Assert.Equal((true, 0.8, 1), Look);

        fade.Hide();
        _frames.Pass(0.3);
        Assert.Equal((false, 0, 1), Look);
    }

    [Fact]
    public void Only_what_was_hidden_pops_when_it_is_shown()
    {
        var visibility = new VisibilityAnim(_group).SetFadeTween(0.2f, 0.2f, Ease.Linear).SetPoseTweenPop(0.3f, 0.5f);
        visibility.Hide();
        _frames.Pass(0.1);
        visibility.Show();
        _frames.Pass(0.1);
        Assert.Equal((true, 0.75, 1), Look);

        visibility.HideInstant();
        visibility.Show();
        _frames.Step(1, 0);
        Assert.Equal((true, 0, 0.5), Look);

        visibility.ShowInstant();
        _frames.Step();
        Assert.Equal((true, 1, 1), Look);
    }

    [Fact]
    public void Groups_fade_as_one_even_if_one_is_destroyed_meanwhile()
    {
        var gone = new SceneObject("Gone").Add<CanvasGroup>();
        new FadeGroup(gone, _group).FadeOutAndDeactivate(0.2f);
        _frames.Pass(0.1);
        Assert.Equal((true, 0.25, 1), Look);

        gone.SceneObject.DestroyNow();
        _frames.Pass(0.2);
        Assert.Equal((false, 0, 1), Look);
    }

    [Fact]
    public void An_exit_catches_up_runs_on_by_itself_and_rests_when_disabled()
    {
        var exit = _group.SceneObject.Add<ButtonExit>();
        exit.CatchUp(0.1f, fastForward: false);
        Assert.Equal((true, 0.16, 1.08), Look);

        _frames.Pass(0.1);
        Assert.Equal(((true, 0, 1.1), false), (Look, exit.IsWorking));

        exit.Replay();
        Assert.Equal(((true, 1, 1), true), (Look, exit.IsWorking));
        exit.CatchUp(0, fastForward: true);
        Assert.Equal((true, 0, 1.1), Look);

        exit.Enabled = false;
        Assert.Equal((true, 1, 1), Look);
    }

    [Fact]
    public void An_exit_lasts_until_its_latest_entry_ends()
    {
        TweenTrackers tweens = default;
        Assert.Equal(0.4467, ButtonExit.Play(TweenSeqDef.TapStamp, _group, ref tweens, detach: true), 4);
    }

    [Fact]
    public void A_jump_lands_where_its_destination_was_last_seen()
    {
        Node purse = new SceneObject("Purse").Node;
        purse.Position = new(40, 30, 0);
        Task jump = CommonFx.PlayJumpAndDestroyAsync(_group, purse, 5, 0.5f, 0.5f, offset: new(2, 0), delay: 0.2f);
        purse.SceneObject.DestroyNow();

        _frames.Pass(0.67);
        Assert.Equal(0, Vector2.Distance(new(42, 30), _group.Node.Position.AsVector2()), 0.2);

        _frames.Finish(jump);
        Assert.True(_group.IsDestroyed);
    }

    [Fact]
    public void A_jump_whose_target_went_during_the_delay_does_nothing()
    {
        Task jump = CommonFx.PlayJumpAndDestroyAsync(_group, () => Vector2.One, 5, 0.5f, 1, delay: 0.2f);
        _group.SceneObject.DestroyNow();

        _frames.Pass(0.25);

        Assert.Equal((true, 0), (jump.IsCompletedSuccessfully, TweenManager.Count));
    }
}
