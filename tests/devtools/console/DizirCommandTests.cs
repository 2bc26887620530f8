using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class DizirCommandTests
{
    [Theory]
    [InlineData("Gold_Add 0", "amount: more than 0 — `Clear` takes them away")]
    [InlineData("Pencil_Add 65516", "Pencils Added: 18 > 65534")]
    [InlineData("Pencil_Add 65517", "amount: 1–65516, the room under the cap — `Clear` takes them away")]
    [InlineData("Gold_Clear", "Gold Cans Cleared.")]
    [InlineData("RainbowPencil_Set 65535", "amount: 0–65534")]
    [InlineData("RainbowPencil_Set -1", "amount: 0–65534")]
    [InlineData("RainbowPencil_Set 7", "Rainbow Pencils: 0 > 7")]
    [InlineData("RainbowPencil_Clear", "Rainbow Pencils: 0 > 0")]
    [InlineData("Level_Set", "Normal level set: 2352 of 2352")]
    [InlineData("Level_Set Normal None 2353", "Normal level set: 2353 of 2352")]
    [InlineData("Level_Set Normal None 2354", "level: 1–2353 on Normal — 2353 is every level played")]
    [InlineData("Level_Set Hard G2 150", "Hard G2 level set: 150 of 4256 — slab-gated by the grade below")]
    [InlineData("Ascension_SetTier 0", "tier: 1 or more — 0 is no rosette yet")]
    [InlineData("Ascension_SetTier 12", "Ascension tier set: 12")]
    [InlineData("Ascension_ForceGrade None", "grade: G1–G3 — Standard play is the toggle off")]
    [InlineData("Ascension_ForceGrade G2",
        "Play: Normal G2, level 1 — slab-gated by the grade below; Unlock All Grades opens it")]
    [InlineData("Route_Show", "none")]
    public void A_command_answers_in_words(string line, string answer)
    {
        using var stage = new HomeStage(Players.At("TutorialDone true"));
        using var log = new LogCapture();
        string[] words = line.Split(' ');

        Assert.Equal(answer, stage.RunBare(words[0], words[1..]));
        Assert.DoesNotContain(log.Entries, entry => entry.Kind.IsFault);
    }

    [Fact]
    public void The_theme_before_the_first_is_the_last()
    {
        using var stage = new HomeStage(Players.At("TutorialDone true"));

        Assert.StartsWith("Level Theme Changed: ", stage.RunBare("Playing_MoveToPrevTheme"));
        Assert.Equal((NonogramLevelIndex)(195 * 12), stage.Player.NonogramProgress.NormalLevel);
    }

    [Fact]
    public void A_counter_shows_what_a_full_purse_really_took()
    {
        using var stage = new HomeStage(Players.At("GoldAt 65500"));
        stage.RunBare("Gold_Add", "100");
        stage.Pass(seconds: 1);

        Assert.Equal((65534, 65534), (stage.Get<Wallet>().Gold.Val, stage.Get<DisplayValues>().Gold.Value));
    }

    [Fact]
    public void Grades_open_once_and_stay_open()
    {
        using var stage = new HomeStage(Players.At("TutorialDone true"));

        Assert.StartsWith("Every grade's next level open — Normal G2 to 101, ", stage.RunBare("Ascension_UnlockAllGrades"));
        Assert.Equal("Every grade's next level was already open", stage.RunBare("Ascension_UnlockAllGrades"));
    }

    [Fact]
    public void The_tier_follows_clears_and_promotions_up_to_the_top()
    {
        using var stage = new HomeStage(Players.At("GradeCleared Normal G1 3; AscensionAt 9 0"));

        Assert.Equal("Ascension tier: 1, 2 XP toward the next", stage.RunBare("Ascension_ResetToClears"));
        Assert.StartsWith("Ascension tier: 2, ", stage.RunBare("Ascension_LevelUp"));
        Assert.Equal("Ascension tier: 525", stage.RunBare("Ascension_MaxOut"));
        Assert.Equal("already at or past the top rosette, tier 525", stage.RunBare("Ascension_MaxOut"));
    }

    [Fact]
    public void Treasures_come_with_their_medals_and_go_with_them()
    {
        using var stage = HomeStage.WithTower(Players.At("StoryAt 12"));
        var cats = stage.Get<CatRepo>();
        Assert.Equal("cat: Vampire isn't owned", stage.RunBare("Interior_AddAll", "Vampire"));

        stage.RunBare("Treasure_AddAll");
        Assert.Equal(cats.Mask, stage.Get<FriendMedalRegistry>().GetMask());
        stage.RunBare("Treasure_JustBeforeAllComplete");
        Assert.All(cats, cat => Assert.Equal((2, 24),
            (cat.TreasureInven.Count, stage.Player.TreasureProgressRepo.GetProgress(cat.Type))));
        stage.RunBare("Treasure_RemoveAll");
        Assert.True(stage.Get<FriendMedalRegistry>().None());
    }

    [Fact]
    public void All_puzzles_can_be_solved_and_forgotten()
    {
        using var stage = new HomeStage(Players.At("TutorialDone true"));

        stage.RunBare("Result_CompleteAll_3Stars");
        Assert.Equal((2352 + 4256) * 3, stage.Player.NonogramResult.CountTotalStars());
        stage.RunBare("Result_ResetResults");
        Assert.Equal((0, NonogramLevelIndex.First),
            (stage.Player.NonogramResult.CountTotalStars(), stage.Player.NonogramProgress.HardLevel));
    }
}
