using Lanternloft.Trials;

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
