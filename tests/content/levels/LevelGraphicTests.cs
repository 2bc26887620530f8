using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public sealed class LevelGraphicTests
{
    [Theory]
    [InlineData(NonogramTrack.Normal, 0, true)]
    [InlineData(NonogramTrack.Normal, 300, false)]
    public void The_blocks_of_a_small_picture_dissolve_into_the_fine_one(NonogramTrack track, int index, bool startsAsBlocks)
    {
        using var stage = new Stage(400, 400);
        var picture = new SceneObject("Picture", rect: true).Add<NonogramLevelGraphic>();
        var level = new NonogramLevel(track, (NonogramLevelIndex)index);

        picture.SetLevel(level, preferEasy: true);
        picture.DissolveBlocks(delay: 0.5f);
        stage.Pass(0.4);
        Assert.Equal(startsAsBlocks, picture.ShowsBlocks);

        stage.Pass(2);
        Assert.Same(NonogramTexture.Load(level, preferEasy: false), picture.mainTexture);
    }
}
