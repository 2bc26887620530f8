using Lanternloft.GameRules;
using static Lanternloft.GameRules.CatType;

namespace Lanternloft.Tests.GameRules;

public class CatTests
{
    [Fact]
    public void The_cats_keep_their_saved_numbers_their_kinds_and_their_genders()
    {
        Assert.Equal(0x5556DFFFFUL, CatUtils.RegularMask.Flat());
        Assert.Equal(0xAAA920000UL, CatUtils.PremiumMask.Flat());
        Assert.Equal((false, false, true), (Diver.IsFemale(), Boss.IsFemale(), Pilot.IsFemale()));
        Assert.False(CatUtils.NoCat.IsRegular() || ((CatType)64).IsRegular());
    }

    [Theory]
    [InlineData(Unicorn, 5, true, "03_Unicorn", "\U0001F984")]
    [InlineData(Holiday, 0, false, "17_Holiday", "\U0001F384")]
    [InlineData(Pirate, 4, false, "27_Pirate", "\U0001F3F4\u200D\u2620\uFE0F")]
    [InlineData(Diver, 8, false, "35_Diver", "\U0001F93F")]
    public void A_cat_has_a_place_in_its_kind_a_key_and_an_emoji(
        CatType cat, int place, bool isRegular, string key, string emoji) =>
        Assert.Equal(
            (place, isRegular, key, emoji), (cat.CalculateIndexWithinKind(out bool regular), regular, cat.RK(), cat.Emoji()));

    [Fact]
    public void A_set_of_cats_is_ordered_by_number()
    {
        var cats = new CatMask(Shark, Rock, Dino);

        Assert.Equal("[Rock,Dino,Shark]", cats.ToString());
        Assert.Equal((1, -1), (cats.IndexOf(Dino), cats.IndexOf(Nerd)));
        Assert.Equal([Shark], cats.Premiums);
    }

    [Fact]
    public void Only_the_first_cat_has_a_scene_for_a_fifth_mission()
    {
        CatScenarioType fifth = MissionSubIndex._4.GetCompleteScenarioType();

        Assert.True(Normal.HasScenario(fifth));
        Assert.False(Rock.HasScenario(fifth));
        Assert.Equal(CatScenarioType.M4, MissionSubIndex._3.GetCompleteScenarioType());
    }

    [Theory]
    [InlineData(Relationship.Zero, CatTriviaMask.Cat)]
    [InlineData(Relationship.Fourth, CatTriviaMask.All)]
    public void Growing_closer_reveals_more_trivia(Relationship relationship, CatTriviaMask revealed) =>
        Assert.Equal(revealed, CatTriviaMaskUtils.FromGivenRelationshipAndAllBefore(relationship));

    [Fact]
    public void A_friend_code_is_always_five_emoji()
    {
        Assert.Equal("🌈🌈🐱🌈🐭", ((LanternCode)305).ToEmojiString());
        Assert.Throws<ArgumentOutOfRangeException>("digit", () => ((LanternCode)100_000).ToEmojiString());
    }
}
