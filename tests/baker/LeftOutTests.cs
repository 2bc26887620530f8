using Lanternloft.Baker;

namespace Lanternloft.Tests.Baker;

/// <summary>A new thing of the game needs several files, and the baker names the one that was forgotten.</summary>
public sealed class LeftOutTests
{
    [Fact]
    public void A_gift_without_its_picture_is_told_at_its_row()
    {
        using var bake = new TestBake(new GiftPictureStep());
        bake.Write("tables/gifts.txt", "key | name\n0 | Box\n1 | Tin");
        bake.Write("locations.txt", "Gift_00 Gift 0 0\nGift_01 Gift 0 2");

        string problem = Assert.Single(bake.Problems(), problem => problem.StartsWith("tables"));
        Assert.StartsWith("tables/gifts.txt:3: The gift has no picture", problem);
        Assert.Contains("'Gift_01 Gift 0 1'", problem);
    }

    [Fact]
    public void A_tower_look_without_its_colours_is_told_to_need_them_for_its_icon()
    {
        using var bake = new TestBake(new TowerIconListStep());
        bake.Write("data/towers/TowerDay.xml", "<data/>");

        Assert.Equal(
            "data/towers/TowerNight.xml:1: The look needs this file for its colours and its icon.",
            Assert.Single(bake.Problems()));
    }
}
