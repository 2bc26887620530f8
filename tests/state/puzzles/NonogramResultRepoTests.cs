using Google.FlatBuffers;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class NonogramResultRepoTests
{
    readonly NonogramResultRepo _hard = NonogramResultRepo.Newb(NonogramMainTrack.Hard);

    [Fact]
    public void Only_imperfect_themes_and_the_frontier_take_room()
    {
        _hard.SetAllCompletedUntil((NonogramLevelIndex)15, 3);
        _hard.SetCompleted((NonogramLevelIndex)15, 2);
        Assert.Equal("0100 0200 FFBF 0000", Stored(_hard));

        _hard.SetCompleted((NonogramLevelIndex)15, 3);
        Assert.Equal("0200 0000", Stored(_hard));

        _hard.SetCompleted(NonogramLevelIndex.First, 1);
        Assert.Equal("0000 0200 FDFF 0000", Stored(_hard));
    }

    [Fact]
    public void Stars_beyond_the_frontier_leave_the_themes_between_unplayed()
    {
        using var log = new LogCapture();

        _hard.SetCompleted((NonogramLevelIndex)16, 2);

        Assert.Equal("0000 0100 0200 0000 0000 0200", Stored(_hard));
        log.AssertOnly("The given theme is not unlocked: 2");
    }

    [Theory]
    [InlineData("", "0000 0000")]
    [InlineData("0300FF3F", "0300 FF3F")]
    [InlineData("0300FF7F", "0300 0400 FF7F 0000")]
    [InlineData("0300FFFF", "0400 0000")]
    public void A_loaded_frontier_moves_past_a_finished_theme(string saved, string loaded) =>
        Assert.Equal(loaded, Stored(NonogramResultRepo.CreateHardMode(Convert.FromHexString(saved))));

    [Theory]
    [InlineData(new uint[] { 0, 0 }, "0000 0000")]
    [InlineData(new uint[] { 0xFFFF, 0xFFFF }, "0200 0000")]
    [InlineData(new uint[] { 0xFFFF, 0x2AAA, 0 }, "0100 AA2A")]
    [InlineData(new uint[] { 0xFFFF, 0xAAAA, 0 }, "0100 0200 AAAA 0000")]
    [InlineData(new uint[] { 0xAAAA, 0xFFFF }, "0000 0200 AAAA 0000")]
    public void One_word_a_theme_is_migrated(uint[] words, string loaded) =>
        Assert.Equal(loaded, Stored(NonogramResultRepo.MigrateFrom(words, NonogramMainTrack.Hard)));

    [Fact]
    public void Playing_and_replaying_agrees_with_a_plain_list_of_stars()
    {
        var rng = new Rng(7);
        var repo = NonogramResultRepo.Newb(NonogramMainTrack.Normal);
        List<int> stars = [];
        for (int play = 0; play < 1500; play++)
        {
            int level = rng.Int(0, 4) == 0 ? stars.Count : rng.Int(Math.Max(0, stars.Count - 40), stars.Count);
            if (level == stars.Count) stars.Add(0);
            stars[level] = Math.Min(rng.Int(1, 20), 3);
            repo.SetCompleted((NonogramLevelIndex)level, stars[level]);

            Assert.Equal(
                (stars.Count, stars.Count / 12, stars.Sum()),
                (repo.CountCompletedLevel(), repo.CountCompletedTheme(), repo.CountTotalStars()));
        }
        Assert.Equal([.. stars, 0], Enumerable.Range(0, stars.Count + 1).Select(i => repo.GetStarCount((NonogramLevelIndex)i)));
    }

    [Fact]
    public void A_copy_is_ahead_if_any_of_its_levels_has_more_stars()
    {
        var rng = new Rng(7);
        int[] most = [.. Enumerable.Repeat(3, 40)];
        for (int i = 0; i < 500; i++)
        {
            int[] one = Play(), other = Play();
            Assert.Equal(
                one.Where((stars, level) => stars > other.ElementAtOrDefault(level)).Any(),
                Repo(one).HasProgressBeyond(Repo(other)));
        }

        int[] Play()
        {
            int[] stars = most[rng.Int(0, 6)..];
            if (rng.Int(0, 2) == 0) stars[rng.Int(0, stars.Length)] = rng.Int(1, 4);
            return stars;
        }

        static NonogramResultRepo Repo(int[] stars)
        {
            var repo = NonogramResultRepo.Newb(NonogramMainTrack.Normal);
            for (int level = 0; level < stars.Length; level++) repo.SetCompleted((NonogramLevelIndex)level, stars[level]);
            return repo;
        }
    }

    static string Stored(NonogramResultRepo repo)
    {
        var b = new FlatBufferBuilder(64);
        b.Finish(repo.Flat(b));
        byte[] vector = b.SizedByteArray()[sizeof(int)..];
        return string.Join(' ', vector.Skip(sizeof(int)).Take(vector[0]).Chunk(2).Select(Convert.ToHexString));
    }
}
