using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class CollectionModelTests
{
    [Fact]
    public void A_skin_is_owned_once()
    {
        using var log = new LogCapture();
        var skins = NonogramSkinInven.Newb();

        skins.Add(NonogramSkinKey.Catlantis);
        skins.TryAdd(NonogramSkinKey.Catlantis);
        skins.Add(NonogramSkinKey.Catlantis);

        Assert.Equal([NonogramSkinKey.SkyDay, NonogramSkinKey.Catlantis], skins);
        log.AssertOnly("Already owned skin: Catlantis");
    }

    [Fact]
    public void A_match_uncovers_its_gift_and_counts_once()
    {
        using var log = new LogCapture();
        var (gifts, gift) = (new GiftUncoverReg(), (GiftKey)4);

        gifts.AddMatch(gift, 7);
        gifts.SetUncovered(gift);
        gifts.AddMatch(gift, 7);

        Assert.Equal((1, true, false), (gifts.CountFoundMatches(), gifts.IsUncovered(gift, 7), gifts.IsUncovered(gift, 6)));
        Assert.Contains("Gift is not uncovered yet: 4", log.Messages[0]);
        Assert.Contains("Gift match is already uncovered: 4, 7", log.Messages[1]);
    }

    [Fact]
    public void Pieces_count_while_their_treasure_is_in_progress()
    {
        var treasures = new TreasureProgressRepo();
        treasures.ForceSetProgress(CatType.Rock, 5);
        treasures.Start(CatType.Nerd);
        treasures.IncProgress(CatType.Nerd);
        Assert.Equal(6, treasures.SumPieceCount());

        treasures.End(CatType.Rock);
        Assert.Equal(1, treasures.SumPieceCount());
        Assert.Throws<KeyNotFoundException>(() => treasures.IncProgress(CatType.Rock));
    }

    [Fact]
    public void Achievements_without_a_stamp_are_neither_saved_nor_reported()
    {
        var player = UserData.Newb(new GameDate(1));
        player.AchievementRepo[(AchievementKey)2].CurrentStage = AchievementStage.Stage1;
        player.AchievementRepo[(AchievementKey)3].CurrentStage = AchievementStage.Stage0;
        player.AchievementRepo[(AchievementKey)43].CurrentStage = AchievementStage.Stage1;

        Assert.Equal([2, 43], player.Clone().AchievementRepo.Select(model => (int)model.Key));
        Assert.Equal([2], player.AchievementRepo.BuildMaskForGamesPlatformSync(Tables.Achievement));
    }
}
