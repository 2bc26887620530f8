using Lanternloft.GameRules;
using static Lanternloft.GameRules.CatType;

namespace Lanternloft.Tests.GameRules;

public class KeyTests
{
    [Theory]
    [InlineData(Normal, 2, 2, 512, Relationship.Second)]
    [InlineData(Normal, 4, 4, 1024, Relationship.Fourth)]
    [InlineData(Rock, 0, 5, 1, Relationship.First)]
    [InlineData(Nerd, 3, 12, 770, Relationship.Fourth)]
    public void Missions_are_numbered_without_gaps(CatType cat, byte subIndex, short canonical, ushort flat, Relationship reached)
    {
        var key = new MissionKey(cat, (MissionSubIndex)subIndex);

        Assert.Equal((canonical, flat, reached), ((short)key.ToCanonicalKey(), key.Flat(), key.GetRelationshipAfterComplete()));
        Assert.Equal((key, key), (key.ToCanonicalKey().ToMissionKey(), MissionKey.Unflat(flat)));
    }

    [Fact]
    public void Furniture_and_treasures_of_one_number_are_different_things_in_a_room()
    {
        var piece = new InteriorKey(Nerd, (InteriorIndex)2);
        var treasure = new TreasureKey(Nerd, TreasureIndex.Third);
        BoxStuffKey placedPiece = piece, placedTreasure = treasure;

        Assert.Equal((202, "Nerd:02", 202, "Nerd:2"), (piece.Val, piece.ToString(), treasure.Flat(), treasure.ToString()));
        Assert.Equal(("020002", "020102"), (placedPiece.ToString(), placedTreasure.ToString()));
        Assert.True(placedPiece.AsInterior(out InteriorKey samePiece) && samePiece == piece);
        Assert.True(placedTreasure.AsTreasure(out TreasureKey sameTreasure) && sameTreasure == treasure);
        Assert.False(placedPiece.AsTreasure(out _) || placedTreasure.AsInterior(out _));
    }

    [Fact]
    public void A_set_of_furniture_changes_in_place()
    {
        var pieces = new InteriorMask(0b110);
        pieces.Set((InteriorIndex)31);
        pieces.Unset((InteriorIndex)1);

        Assert.Equal([2, 31], pieces.Select(index => index.Idx()));
        Assert.Equal(255, default(InteriorMask).First().Val());
    }

    [Fact]
    public void A_quest_gives_its_cat_even_when_asked_for_another_kind()
    {
        Assert.False(QuestKey.CreateNewCat(Dino).IsTotem(out CatType cat));
        Assert.Equal(Dino, cat);
        Assert.False(QuestKey.CreateMissionComplete(MissionKey.Last(Rock)).IsMissionAccept(out MissionKey mission));
        Assert.Equal(default, mission);
    }
}
