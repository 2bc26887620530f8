using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public class TowerSkinTests
{
    [Fact]
    public void Only_reserving_changes_the_held_skin()
    {
        using var stage = new Stage(64, 64);
        Assert.False(TowerSkinCache.TryGetHandle(TowerSkinKey.Day, out _));

        TowerSkinCache.Reserve(TowerSkinKey.Night);
        Assert.Equal(TowerSkinKey.Day, TowerSkinCache.GetRoofSet(TowerSkinKey.Day)!.Key);
        Assert.True(TowerSkinCache.TryGetHandle(TowerSkinKey.Night, out _));

        TowerSkinCache.GetRoofSetAsync(TowerSkinKey.Day);
        Assert.False(TowerSkinCache.TryGetHandle(TowerSkinKey.Night, out _));
    }

    [Theory]
    [InlineData(-1, 0xC5F2C8)]
    [InlineData(0.355f, 0x80E4CC)]
    [InlineData(2, 0x05ABD4)]
    public void A_sky_blends_between_its_stops(float height, uint color) => Assert.Equal(
        Color32.FromRgb(color), (Color32)B.LoadSync<SkyGradation>(TowerSkinAssets.LocateSky(TowerSkinKey.Day))!.At(height));

    [Theory]
    [InlineData(0.5f, 18)]
    [InlineData(0.75f, 6)]
    public void The_sky_fills_the_view_at_any_shape_and_zoom(float aspect, float orthoSize)
    {
        using var stage = new Stage(64, 64);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Aspect, camera.OrthographicSize) = (aspect, orthoSize);

        SceneObject sky = TowerSkinCache.GetRoofSet(TowerSkinKey.Day)!.BGTemplate.Instantiate(camera.Node);

        Vector3 covered = sky.GetDown<MeshRenderer>()!.Bounds.Extents;
        Assert.Equal(orthoSize, covered.Y, tolerance: 0.001f);
        Assert.True(covered.X >= orthoSize * aspect);
        Assert.InRange(sky.Get<WorldBG>()!.Top.Position.Y, orthoSize, orthoSize + 0.51f);
    }
}
