using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public class TowerAndVenueTests
{
    [Theory]
    [InlineData(8.96f * 1.5f, 1)]
    [InlineData(8.96f, 0)]
    [InlineData(8.96f * 2, 2)]
    [InlineData(-10, -2)]
    public void A_height_falls_into_the_nearest_room(float localY, int floor) =>
        Assert.Equal(floor, TowerGeometry.CalculateUnclampedBoxIndexOfLocalY(localY));

    [Theory]
    [InlineData(0, 0.4f)]
    [InlineData(-8.96f, 0.5f)]
    [InlineData(200, 1.5f)]
    public void The_camera_takes_longer_for_more_floors_up_to_a_limit(float toY, float seconds) =>
        Assert.Equal(seconds, TowerCameraWalk.Sec(0, toY), 0.0001f);

    [Fact]
    public void The_cafes_puzzles_pay_for_exactly_its_furniture()
    {
        VenueDef cafe = VenueId.Cafe.Def();

        int pay = VenueUtils.LevelCount * GameConfig.LanternWorld_FirstClearPay.Val;
        Assert.Equal(pay, cafe.Interiors.Sum(piece => cafe.Price(piece).Val));
        Assert.Equal([1, 1, 7], Enum.GetValues<VenueDesign>().Select(design => (int)cafe.RankFor((VenueInteriorIndex)5, design)));
        Assert.Throws<KeyNotFoundException>(() => VenueUtils.VenueOf((NonogramLevelIndex)39).Def());
    }
}
