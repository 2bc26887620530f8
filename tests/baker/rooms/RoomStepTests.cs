using Lanternloft.Baker;
using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Baker;

public class RoomStepTests
{
    // A rug; a basket on it, with a rim before its cat; a table with a shadow; a lamp on a long cord.
    const string Room = """
        <svg viewBox="0 0 1400 896">
          <g id="wall"><rect width="1400" height="896" fill="#FCE8C6"/></g>
          <g id="interior-3" transform="translate(300 300)"><title>Lamp</title>
            <path d="M-3 -300h6v250h-6Z M-50 -50h100v100h-100Z"/></g>
          <g id="interior-0" transform="translate(700 800)"><title>Rug</title>
            <rect x="-200" y="-20" width="400" height="40"/><circle data-seat="Lie" data-over="interior-1" cx="100"/></g>
          <g id="interior-1" transform="translate(650 800)"><title>Basket</title>
            <rect x="-100" y="-120" width="200" height="120"/><circle data-seat="Sit Bread" cy="-40" data-flip="yes"/>
            <g data-layer="front"><rect x="-100" y="-60" width="200" height="60"/></g></g>
          <g id="interior-2" transform="translate(1100 800)"><title>Table</title>
            <ellipse data-soft="yes" rx="200" ry="20" opacity="0.2"/><path d="M-100 0v-200h200v200h-20v-150h-160v150Z"/></g>
          <g id="treasure-0" transform="translate(800 200)"><circle r="30"/></g>
          <g id="treasure-1" transform="translate(900 200)"><circle r="30"/></g>
          <g id="treasure-2" transform="translate(1000 200)"><circle r="30"/></g>
        </svg>
        """;

    static readonly Lazy<(BoxDef Box, Mesh TableOutline)> _baked = new(() =>
    {
        using TestBake bake = Sources(Room);
        bake.Bake();
        return (Load<BoxDef>(AssetBundleMajor.CatBox, "0"), Load<Mesh>(AssetBundleMajor.InteriorOutline, "2"));

        T Load<T>(AssetBundleMajor family, string entry) where T : Asset =>
            BundlePack.Open(Path.Combine(bake.Baked, "aa", AssetBundleIdUtils.Of(family, 0).Name())).Load<T>(entry);
    });

    static BoxDef Box => _baked.Value.Box;

    [Fact]
    public void A_cat_sits_inside_its_basket_but_lies_before_it_on_the_rug()
    {
        float back = Box.Interiors[1].CalculateBackPosition().Z, rim = back + Box.Interiors[1].CalculateFrontLocalZ();
        var (onRug, inBasket, onFloor) = (Box.CatAnchors.Anchors[0], Box.CatAnchors.Anchors[1], Box.CatAnchors.Anchors[2]);

        float rug = Box.Interiors[0].CalculateBackPosition().Z;
        float[] backToFront = [0.6f, rug, back, inBasket.Position.Z, rim, onRug.Position.Z, onFloor.Position.Z];
        Assert.Equal(backToFront.Distinct().OrderDescending(), backToFront);
        Assert.Equal((new Vector2(-0.5f, -3.12f), true), (inBasket.Position.AsVector2(), inBasket.FlipX));
    }

    [Fact]
    public void Treasures_are_admired_from_a_seat_that_a_mission_has_bought() =>
        Assert.Equal(new((TesselAnchorIndex)0, CatPoseType.Lie), Box.CatAnchors.TreasureAnchors[TreasureIndex.First]);

    [Fact]
    public void A_table_has_legs_and_its_shadow_is_no_part_of_it()
    {
        BoxStuffDef table = Box.Interiors[2];

        Assert.NotNull(table.Soft);
        Assert.Equal(2, table.Bounds.Width, tolerance: 0.05f);
        Assert.Equal(1.45f, BoxStuffLegs.Measure(table), tolerance: 0.1f);
        Assert.True(BoxStuffShape.Hits(table, new(0, 1.8f)));
        Assert.False(BoxStuffShape.Hits(table, new(0, 0.5f)));
        Assert.All([0, 1], part => Assert.InRange(_baked.Value.TableOutline.GetPart(part).Bounds.Size.X, 2.1f, 2.25f));
    }

    [Fact]
    public void A_thumbnail_frames_the_lamp_and_not_its_cord() => Assert.InRange(Box.Interiors[3].ThumbnailScale, 70, 80);

    [Fact]
    public void A_lost_thing_peeps_out_from_behind_its_piece()
    {
        BoxChoreItemSlotCollection slots = Box.ChoreItemSlots;
        Vector3 place = slots.Slots[Assert.Single(slots.CollectPossibleSlots(new((InteriorIndex)2)))].Position;

        Assert.True(place.Z > Box.Interiors[2].CalculateBackPosition().Z);
        Assert.True(Box.Interiors[2].Bounds.Inset(-0.5f).Contains(place.AsVector2() - Box.Interiors[2].Position));
    }

    [Theory]
    [InlineData(">Table<", ">Desk<", "The table calls 'interior-2' 'Table', not 'Desk'.")]
    [InlineData("interior-3", "interior-4", "'interior-4' is drawn twice, or is not in the furniture table.")]
    [InlineData("""<g id="treasure-2" transform="translate(1000 200)"><circle r="30"/></g>""",
        "", "The room lacks 'treasure-2'.")]
    [InlineData("""data-seat="Sit Bread" """, "", "The table says that 'Basket' has a seat.")]
    [InlineData("Sit Bread", "Sit Braed", "There is no pose 'Braed'. Did you mean 'Bread'?")]
    public void A_room_must_agree_with_its_table(string right, string wrong, string problem)
    {
        using TestBake bake = Sources(Room.Replace(right, wrong));

        Assert.EndsWith(problem, Assert.Single(bake.Problems()));
    }

    static TestBake Sources(string room) => new TestBake(new RoomStep())
        .Write("rooms/Normal.svg", room)
        .Write("tables/missions.txt", "mission | requires\nNormal:0 | 0, 2\nRock:0 | 1")
        .Write("tables/furniture/Normal.txt", "name|place|seat\nRug|floor|yes\nBasket|floor|yes\nTable|floor|\nLamp|hang|");
}
