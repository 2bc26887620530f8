using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.App;

public sealed class MonkeyTests
{
    /// <summary><c>./check trial monkey</c> plays a million events, from ten saves.</summary>
    [Fact]
    public void Random_events_never_lose_the_home_or_the_money()
    {
        var (passed, findings) = MonkeyTrial.PlayApart("music-box", events: 1500, seed: 1);
        Assert.True(passed, findings);
    }
}

[Collection(typeof(SharedState))]
public sealed class SceneChangeTests
{
    [Fact]
    public void A_popup_that_lies_over_the_next_scene_is_found()
    {
        using var stage = new HomeStage(Players.At("StoryAt 14"));
        var change = new SceneChange();
        stage.Finish(stage.Get<PopupStack>().OpenAsync(Address.AlbumPopup));
        stage.Pass(1);
        Assert.False(change.HasCome());

        stage.StartPuzzle();
        stage.Pass(2);

        Assert.True(change.HasCome());
        Assert.Contains("AlbumPopup", Assert.Single(change.FindRemains()));
    }
}
