using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.World;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class TowerSkinStageTests
{
    static Color32[] PictureOf(TowerSkinStage preview)
    {
        var pixels = new Color32[preview.Texture.Width * preview.Texture.Height];
        preview.Camera.Render();
        preview.Texture.Read(pixels);
        return pixels;
    }

    [Theory]
    [InlineData(2000, 1500, 2000)]
    [InlineData(3000, 1800, 2400)]
    [InlineData(2, 2, 2)]
    [InlineData(6, 4, 5)]
    public void The_texture_is_three_to_four_up_to_a_limit(int wanted, int width, int height) =>
        Assert.Equal(new Vector2Int(width, height), TowerSkinStage.TextureSize(wanted));

    [Fact]
    public void Four_stages_stand_at_a_time()
    {
        using var stage = new HomeStage();
        TowerSkinStage.Art art = stage.Finish(TowerSkinStage.LoadAsync(TowerSkinKey.Day));
        TowerSkinStage Raise() => TowerSkinStage.Raise(art, height: 40, stage.Get<WorldCamera>());

        using TowerSkinStage first = Raise(), second = Raise(), third = Raise(), fourth = Raise();
        second.Dispose();
        using TowerSkinStage fifth = Raise();
        second.Dispose();

        Assert.Equal(2000, fifth.Camera.Node.Position.X);
        Assert.Equal("4 stages stand already: one was never taken down", Assert.Throws<InvalidOperationException>(Raise).Message);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_look_that_stands_nowhere_is_given_back_and_is_the_same_when_it_returns(bool loadsAhead)
    {
        using var stage = new HomeStage();
        TowerSkinStage.Art art = stage.Finish(TowerSkinStage.LoadAsync(TowerSkinKey.Rain));
        Texture atlas = art.RoofSet.RoofTemplate.Root.GetDown<SpriteRenderer>()!.Sprite!.Texture;
        Color32[] before;
        using (var preview = TowerSkinStage.Raise(art, height: 80, stage.Get<WorldCamera>()))
        {
            before = PictureOf(preview);
            TowerSkinCache.Sweep();
            Assert.False(atlas.IsGivenBack);
        }
        Assert.True(atlas.IsGivenBack);

        if (loadsAhead)
        {
            stage.Finish(TowerSkinStage.LoadAsync(TowerSkinKey.Rain));
            stage.StepUntil(() => !atlas.IsGivenBack);
        }
        using var again = TowerSkinStage.Raise(art, height: 80, stage.Get<WorldCamera>());

        // Rain and clouds are elsewhere by now.
        Assert.InRange(PictureOf(again).Zip(before).Count(pair => pair.First == pair.Second), before.Length / 2, before.Length);
        Assert.True(before.Distinct().Count() > 100);
    }

    [Fact]
    public void A_kept_clip_goes_on_where_it_was_when_its_object_comes_back()
    {
        using var stage = new UIStage();
        SceneObject ride = Obj.Instantiate(B.TemplateSync(AddressUtils.Of("TowerWinterSledRide"))!, null);
        ride.Add<LegacyAnimationKeeper>();
        stage.Pass(2);
        Vector3 place = ride.Node[0].LocalPosition;

        ride.SetActive(false);
        stage.Pass(1);
        ride.SetActive(true);
        Assert.Equal(place.X, ride.Node[0].LocalPosition.X, 0.001f);

        stage.Pass(1);
        Assert.Equal(3, ride.Get<ClipPlayer>()![0].Time, 0.05f);
    }
}
