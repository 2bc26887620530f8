using Lanternloft.Devtools;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class TipButtonTests
{
    [Fact]
    public void The_clock_stands_for_as_long_as_the_tips_are_open()
    {
        using var stage = new HomeStage();
        stage.Session.IsWatched = false;
        var level = PuzzleShelf.Reach(stage.Player, NonogramMainTrack.Normal, 4);
        stage.Finish(stage.Get<NonogramInception>().StartAsync_Default(level));
        stage.Pass(2);
        NonogramActivity screen = stage.Get<ActivityManager>().FirstOrDefault<NonogramActivity>()!;

        stage.Click(screen.SceneObject.GetDown<NonogramTipButton>()!);
        stage.Pass(1);
        Assert.NotNull(stage.Get<PopupStack>().FindByName("NonogramTips"));
        Assert.True(screen.Ctx.Timer.IsPaused);

        stage.Play("key Escape");
        stage.Pass(1);
        Assert.False(screen.Ctx.Timer.IsPaused);
    }
}
