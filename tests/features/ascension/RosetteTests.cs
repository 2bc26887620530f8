using Lanternloft.Content;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class RosetteTests
{
    [Theory]
    [InlineData(AtlasRes.HD, 4, 10)]
    [InlineData(AtlasRes.HD, 7, 17)]
    [InlineData(AtlasRes.HD, 24, 81)]
    [InlineData(AtlasRes.SD, 0, 85)]
    [InlineData(AtlasRes.SD, 24, 190)]
    public void The_parts_of_a_division_begin_where_those_before_end(AtlasRes res, int division, int start) =>
        Assert.Equal(start, AscensionRosetteParts.Address(res, division, 0));

    [Fact]
    public void Every_tier_looks_different_and_a_locked_one_hides_its_colours()
    {
        using var stage = new HomeStage();
        var rosette = new SceneObject("Rosette", stage.Get<UICanvas>().Content, rect: true).Add<AscensionRosette>();

        Assert.Equal(525, Enumerable.Range(1, 525).Select(tier => Look(tier, locked: false)).Distinct().Count());
        Assert.Equal(Look(127, locked: true), Look(147, locked: true));
        Assert.Equal(Look(519, locked: false), Look(526, locked: false));

        string Look(int tier, bool locked)
        {
            rosette.SetTier((AscensionTier)tier);
            rosette.SetLocked(locked);
            rosette.Rebuild();
            return rosette.mainTexture.Name + string.Concat(rosette.Renderer.Mesh.Read<Vector2>(1).ToArray());
        }
    }
}
