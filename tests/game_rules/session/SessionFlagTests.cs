using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

[Collection(typeof(SharedState))]
public sealed class SessionFlagTests : IDisposable
{
    readonly Frames _frames = new();

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Bubbles_come_back_with_the_last_hold()
    {
        using var bubbles = new BubbleDeactivate();
        SceneObject early = new("Early"), late = new("Late"), gone = new("Gone");
        bubbles.ConnectSceneObject(early);
        bubbles.ConnectSceneObject(gone);
        Hold first = bubbles.Hide(), second = bubbles.Hide();
        bubbles.ConnectSceneObject(late);
        gone.Destroy();
        _frames.Step();

        first.Dispose();
        Assert.False(early.ActiveSelf || late.ActiveSelf);
        second.Dispose();
        Assert.True(early.ActiveSelf && late.ActiveSelf);
    }

    [Fact]
    public void Pencils_refill_again_when_the_last_pause_ends()
    {
        using var refill = new PencilUpdateFlag();
        Hold first = refill.Pause(), second = refill.Pause();

        first.Dispose();
        Assert.True(refill.IsPaused);
        second.Dispose();
        Assert.False(refill.IsPaused);
    }

    [Fact]
    public void A_conflict_is_announced_once_it_is_set_and_cleared_in_silence()
    {
        var flag = new SaveFlag();
        List<bool> heard = [];
        flag.Conflicted += () => heard.Add(flag.IsConflicted);

        flag.SetConflict();
        flag.ClearConflict();

        Assert.Equal([true], heard);
        Assert.False(flag.IsConflicted);
    }

    [Fact]
    public void The_third_quick_win_in_a_row_is_a_strike()
    {
        float[] seconds = [5, 5, 5, 11.9f, 12, 5];

        Assert.Equal([false, false, true, true, false, false], seconds.Select(new HomeStore().UpdateFastCompleteStrike));
    }

    [Fact]
    public void Shiny_cells_are_rolled_once_for_each_grade_of_a_level()
    {
        NonogramGradedLv standard = default, graded = standard with { Grade = AscensionGrade.G1 };

        Assert.Equal([true, false, true], new[] { standard, standard, graded }.Select(new HomeStore().TryConsumeShinyRoll));
    }
}
