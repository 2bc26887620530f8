using Lanternloft.GameRules;
using Lanternloft.GameSetup;
using Lanternloft.State;

namespace Lanternloft.Tests.Devtools;

[Collection(typeof(SharedState))]
public sealed class PopulatorTests
{
    readonly Populator _populator = Populator.Newb(GameDate.Today());

    [Theory]
    [InlineData("Cleared Hard 5 false", "[Cleared, Normal, 12, False] [Cleared, Hard, 5, False]")]
    [InlineData("CatMissions Rock 2 false", "[Cat, Rock, Second] [CatMissions, Rock, 2, False]")]
    [InlineData("GradeCleared Normal G2 150", "[Cleared, Normal, 100, False] [AscensionIntroDone] [Cleared, Normal, 200, False] "
        + "[GradeCleared, Normal, G1, 200] [GradeCleared, Normal, G2, 150]")]
    public void Requirements_are_applied_first(string steps, string applied) =>
        Assert.Equal(applied, string.Join(' ', _populator.Apply(steps).Applied));

    [Theory]
    [InlineData("TutorialDone true; GoldAt 100; GemAt 7; PencilAt 2; OrgelOpen")]
    [InlineData("StoryAt 30; MissionRunning true; Flag PencilStoreOpen; AllSkins")]
    [InlineData("MissionsDone; MedalsAwarded")]
    [InlineData("StoryAt 14; OrgelWeek 3 9")]
    [InlineData("StoryAt 14; BeforeOrgelIntro")]
    [InlineData("PlayIdAt 7; FriendsAt 4")]
    [InlineData("GiftGiven 0; FavouriteFound Normal")]
    [InlineData("CatMissions Normal 5 false; BeforeAscensionIntro Hard")]
    [InlineData("GradeCleared Hard G1 4256; AscensionGradePicked Hard G2; AscensionAt 3 14; RainbowPencilAt 5")]
    [InlineData("Cleared Normal 80 false; Cleared Normal 80 true")]
    public void What_was_populated_holds_after_a_save_and_a_load(string steps)
    {
        using var log = new LogCapture();
        _populator.Apply(steps);
        UserData loaded = _populator.User.Clone();
        UserPref pref = UserPref.Transient();
        _populator.WritePrefs(pref);

        Assert.All(_populator.Applied, step => Assert.Equal(Verdict.Yes, step.Holds(loaded, pref)));
        Assert.Empty(log.Messages);
    }

    [Theory]
    [InlineData("Cleared Normal 80 false; Cleared Normal 50 false", "Normal is already past level 51")]
    [InlineData("CatMissions Vampire 4 false", "Vampire isn't owned; Cat adds it")]
    [InlineData("AscensionAt 3 15", "tier 3 advances at 15 XP")]
    [InlineData("Cleared Normal 100 false; BeforeAscensionIntro Normal", "Ascension is already unlocked")]
    public void A_refusal_leaves_the_populator_usable(string steps, string why)
    {
        Assert.Contains($"refuses this save: {why}",
            Assert.Throws<InvalidOperationException>(() => _populator.Apply(steps)).Message);
        Assert.Equal(Verdict.Yes, _populator.Apply(new GoldAt(1)).Check());
    }

    [Fact]
    public void After_a_failed_step_nothing_goes()
    {
        Assert.Throws<InvalidOperationException>(() => _populator.Apply(new GoldAt(100_000)));

        var refusal = Assert.Throws<InvalidOperationException>(() => _populator.Apply(new GoldAt(1)));
        Assert.StartsWith("a step failed, leaving the save half-written: [GoldAt, 100000] doesn't hold", refusal.Message);
    }

    [Fact]
    public void Going_back_drops_the_later_results_and_undoes_what_needed_them()
    {
        _populator.Apply("Cleared Normal 80 false; Cleared Normal 50 true");

        Assert.Equal(50, _populator.User.NonogramResult.CountCompletedLevel());
        Assert.Equal("[Cleared, Normal, 80, False] no longer holds: Normal is at level 51", _populator.Check().Why);
    }

    [Fact]
    public void A_doc_makes_its_condition_again()
    {
        var condition = new Not(new GradeCleared(NonogramMainTrack.Hard, AscensionGrade.G2, 7));

        Assert.Equal("[Not, [GradeCleared, Hard, G2, 7]]", condition.ToString());
        Assert.Equal(condition, Conditions.FromDoc(condition.ToDoc()));
    }

    [Theory]
    [InlineData("Gold 1", "no step or fact is named Gold")]
    [InlineData("GoldAt 1.5", "1.5 isn't a whole Int32")]
    [InlineData("GoldAt 3000000000", "3000000000 is out of a Int32's range")]
    [InlineData("Cat 3 Fourth", "3 (Double) can't stand for a CatType")]
    [InlineData("Cat Rock fourth", "Relationship has no fourth")]
    [InlineData("Cleared Easy 1 false", "NonogramMainTrack names nothing Easy")]
    [InlineData("AscensionIntroDone 1", "AscensionIntroDone takes 0 arguments, not 1")]
    [InlineData("Not OrgelOpen", "[Not, [OrgelOpen]] is a fact, not a step")]
    public void A_mistake_in_the_text_is_named(string steps, string message) =>
        Assert.Equal(message, Assert.Throws<ArgumentException>(() => Conditions.ReadSteps(steps)).Message);
}
