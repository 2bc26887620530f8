using Lanternloft.Tower;

namespace Lanternloft.Tests.Tower;

[Collection(typeof(SharedState))]
public sealed class CatThoughtTests
{
    [Fact]
    public void Cats_think_only_where_there_is_space_for_it_below_the_counters()
    {
        using var stage = new TowerStage("StoryAt 14");
        CatThoughtBubble thought = stage.Get<HomeWorld>().ThoughtBubble;
        stage.LookAt(stage.Box.WPos.Y - 1.5f);   // the cat above is in view, but not all of what it would think

        int seen = 0;
        for (int second = 0; second < 200; second++)
        {
            stage.Pass(1);
            if (!thought.IsActive) continue;

            seen++;
            Assert.True(thought.Node.Position.Y < stage.Camera.Node.Position.Y + stage.Camera.OrthographicSize - 5);
        }
        Assert.True(seen > 0);
    }
}
