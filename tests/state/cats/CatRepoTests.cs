using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class CatRepoTests
{
    readonly CatRepo _tower =
        new(new[] { CatType.Normal, CatType.Rock, CatType.Holiday }.Select(cat => CatModel.New(cat, new(10))));

    [Fact]
    public void Floors_follow_every_change()
    {
        _tower.Move(CatType.Holiday, 0);
        _tower.Insert(1, CatModel.New(CatType.Nerd, default));
        _tower.Remove(CatType.Normal);

        Assert.Equal("Holiday Nerd Rock", string.Join(' ', _tower));
        Assert.Equal([0, 1, 2], _tower.Select(cat => _tower.IndexOf(cat.Type)));
        Assert.Equal((-1, 2), (_tower.IndexOf(CatType.Normal), _tower.CountRegular));
        Assert.True(_tower.IsOnTopFloor(_tower.FloorUp(CatType.Nerd).Type));
    }

    [Fact]
    public void A_refused_change_leaves_everybody_at_home()
    {
        using var log = new LogCapture();

        Assert.Throws<InvalidOperationException>(() => _tower.AddNew(CatType.Rock, default));
        Assert.Throws<ArgumentOutOfRangeException>(() => _tower.Move(CatType.Rock, 3));
        Assert.Throws<ArgumentOutOfRangeException>(() => _tower.Move(CatType.Dino, 0));
        _tower.Remove(CatType.Dino);

        Assert.Equal("Normal Rock Holiday", string.Join(' ', _tower));
        log.AssertOnly("failed: Dino not found.");
    }

    [Fact]
    public void Cats_are_picked_by_relationship()
    {
        _tower[CatType.Rock].Relationship = Relationship.Third;

        Assert.Equal("[Normal,Holiday]", _tower.SelectCatsWithRelationship(Relationship.Zero).ToString());
        Assert.Equal(CatType.Rock, _tower.RandomCatWithRelationshipAtLeast(Relationship.First));
        Assert.Null(_tower.RandomCatWithRelationshipAtLeast(Relationship.Last));
    }

    [Theory]
    [InlineData(1, 9)]
    [InlineData(2, 25)]
    [InlineData(3, 50)]
    [InlineData(4, 50)]
    public void Treasures_add_up_to_three(int added, int pieces)
    {
        TreasureInven treasures = _tower[0].TreasureInven;

        for (int i = 0; i < added; i++) treasures.Add(treasures.GetStaged());

        Assert.Equal(pieces, treasures.SumPiecesForCompletedTreasures());
    }

    [Fact]
    public void Merging_two_copies_of_a_cat_takes_the_best_of_each()
    {
        var one = new CatModel(CatType.Rock, new(20), Relationship.Third, new(new(0b01)), TreasureInven.CreateLocked(), new(50));
        var other = new CatModel(CatType.Rock, new(10), Relationship.First, new(new(0b10)), new(locked: false, 2), null);

        one.Merge(other);

        Assert.Equal(new CatModelV18(0b11, MetDate: 10, FriendMedalDate: 50, Type: 1, Relationship: 3, 2), one.ToStored());
    }
}
