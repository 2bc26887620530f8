using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public sealed class NewsTests : IDisposable
{
    readonly TempFolder _folder = new();
    readonly Frames _frames = new();

    public void Dispose()
    {
        _frames.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void A_skin_is_news_from_when_it_is_unlocked_and_affordable_until_it_is_seen()
    {
        var user = new UserState(UserData.Newb(new GameDate(1)), UserPref.Transient());
        Assert.False(SkinNews.Any(user, SkinKind.Nonogram));

        foreach (CatType cat in CatUtils.RegularsOrdered.Take(7)) user.Data.CatRepo.DebugAddCat(cat);
        user.Data.Wallet.SetGold(new(149));
        Assert.False(SkinNews.Any(user, SkinKind.Tower));

        user.Data.Wallet.SetGold(new(150));
        user = new(user.Data, user.Pref);
        Assert.Equal([(int)TowerSkinKey.Night], SkinNews.Of(user, SkinKind.Tower));
        Assert.False(SkinNews.Any(new(user.Data, UserPref.Transient()), SkinKind.Tower));   // not on a new device

        SkinNews.See(user, SkinKind.Tower);
        Assert.Equal((false, true), (SkinNews.Any(user, SkinKind.Tower), SkinNews.Any(user, SkinKind.Nonogram)));
    }

    [Fact]
    public void The_seen_field_takes_in_only_the_skins_that_were_added()
    {
        SkinSeenField seen = new SkinSeenField().Grow(10, BitField64.Single(0));

        seen = seen.Grow(12, BitField64.Single(3) | BitField64.Single(10) | BitField64.Single(12));

        Assert.Equal("covered=12, seen=0,10", seen.ToString());
        Assert.Equal(seen, seen.Grow(12, BitField64.Single(11)));
        Assert.Throws<ArgumentOutOfRangeException>("count", () => seen.Grow(57, default));
        Assert.Throws<ArgumentOutOfRangeException>("skins", () => seen.See(BitField64.Single(56)));
    }

    [Fact]
    public void The_cat_badge_goes_when_all_is_read_or_cleared()
    {
        var marks = new CatNewMarks(Storage());
        marks.Debug_SetGivenAndBefore(CatType.Rock, Relationship.Last);
        marks.UnsetCat(CatType.Rock);
        marks.UnsetTag(CatType.Rock, Relationship.First);
        marks.UnsetSecret(CatType.Rock);
        marks.UnsetDiary(CatType.Rock);
        Assert.Equal((true, true), (marks.Any(), marks.CheckTag(CatType.Rock, Relationship.Second)));

        marks.UnsetTag(CatType.Rock, Relationship.Second);
        Assert.False(marks.Any());

        marks.SetCat(CatType.Nerd);
        marks.Clear();
        Assert.False(marks.Any());
    }

    [Fact]
    public void Marks_are_written_when_committed_after_a_change_and_read_back()
    {
        UserLocalStorage storage = Storage();
        var (cats, pieces) = (new CatNewMarks(storage), new InteriorNewMarks(storage));
        var piece = new InteriorKey(CatType.Boardgame, (InteriorIndex)31);
        cats.Drop(CatType.Rock);
        pieces.Drop(CatType.Rock);
        Commit();
        Assert.Empty(Directory.GetFileSystemEntries(_folder.Path));

        cats.SetCat(CatType.Diver);
        cats.SetUnlockedTriviaOnRelationship(CatType.Diver, Relationship.Third);
        pieces.Set(piece);
        pieces.Set(InteriorKey.Tutorial);
        pieces.Unset(InteriorKey.Tutorial);
        Commit();

        Assert.Equal([35, 9], File.ReadAllBytes(_folder["5/CatNewMark"]));
        Assert.Equal([28, 0, 0, 0, 0x80], File.ReadAllBytes(_folder["5/InteriorNewMark"]));
        Assert.True(new CatNewMarks(Storage()).CheckSecret(CatType.Diver));
        Assert.True(new InteriorNewMarks(Storage())[piece]);

        void Commit()
        {
            cats.TryCommit();
            pieces.TryCommit();
            _frames.StepUntil(() => !storage.IsSaving);
        }
    }

    UserLocalStorage Storage() => new((PlayId)5, _folder.Path);
}
