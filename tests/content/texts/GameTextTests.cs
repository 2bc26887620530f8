using Lanternloft.Baker;
using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.Trials;
using static Lanternloft.GameRules.CatType;
using static Lanternloft.GameRules.PremiumCatTaskStage;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public class GameTextTests
{
    [Fact]
    public void The_addresses_of_texts_are_part_of_the_format()
    {
        Assert.Equal("13e1a356:1", $"{Rock.Name()}");
        Assert.Equal("36d280de:20200", $"{Nerd.SpeechBubble_GiftMatch()}");
        Assert.Equal("854c5c67:1200", $"{new InteriorKey(312).Name()}");
        Assert.Equal("3b6b74c8:30102", $"{new TreasureKey(Unicorn, TreasureIndex.First).PhotoName()}");
        Assert.Equal("906ae7d7:300", $"{new NonogramLevel(NonogramTrack.Hard, (NonogramLevelIndex)300).Name()}");
        Assert.Equal("ee217765:130", $"{new NonogramTrackTheme(NonogramTrack.Orgel, (NonogramThemeIndex)130).Name()}");
        Assert.Equal("069ddca4:50", $"{new OrgelKey(3, 2).Name()}");
        Assert.Equal("84deff32:40", $"{GameUsageUtils.UnpackSkin(516).Name()}");
        Assert.Equal("becac014:1001", $"{Picnic.PremiumCatEventTitle()}");
        Assert.Equal(0xffff1235, Scenarios.Scenario(Diver, CatScenarioType.FIN).Val());
        Assert.Equal(0xffff2021, Scenarios.GetNonogramIntroEnding(2).Val());
        Assert.Throws<ArgumentOutOfRangeException>("scenarioType", () => Scenarios.CatSection((CatScenarioType)3));
    }

    [Theory]
    [InlineData(_3, false, "2001 3001 1001")]
    [InlineData(_4, true, "2002 3002 1002")]
    [InlineData(Complete, false, "2003 3003 1001")]
    [InlineData(Complete, true, "2002 3003 1003")]
    public void A_premium_cat_speaks_by_its_stage(PremiumCatTaskStage stage, bool claimableAndOwned, string lines)
    {
        TextKey[] said =
        [
            Snow.PremiumCatEventSpeech(stage, claimableAndOwned), Snow.PremiumCatEventDesc(stage),
            Snow.PremiumCatRewardPopupSpeech(claimableAndOwned, stage),
        ];

        Assert.Equal(lines, string.Join(' ', said.Select(key => key.Lid)));
    }

    [Fact]
    public void Every_cat_has_its_words_its_furniture_and_its_scenes()
    {
        using var log = new LogCapture();
        foreach (CatType cat in CatUtils.All)
        {
            TextKey[] keys =
            [
                cat.Name(), cat.SampleRandomThought(), cat.BoxCompleteThankYou(), new TreasureKey(cat, default).Name(),
                .. InteriorTable.Instance[cat].SelectMany(piece => new[] { piece.Key.Name(), piece.Key.FlavorText() }),
            ];
            Assert.DoesNotContain("", keys.Select(LangPack.Text));

            foreach (CatScenarioType type in Enum.GetValues<CatScenarioType>().Where(type => cat.HasScenario(type)))
                Assert.False(LangPack.ReadScenario(Scenarios.Scenario(cat, type)).IsEmpty);
        }

        Assert.Empty(log.Messages);
        Assert.Equal("Has it?", LangPack.Text(TextKey.Line(Scenarios.Scenario(Normal, CatScenarioType.M1), 0x10002)));
    }

    [Fact]
    public void Every_gift_skin_achievement_and_chore_has_its_words()
    {
        TextKey[] keys =
        [
            .. Tables.Gift.SelectMany(gift => new[] { gift.Key.Name(), gift.Key.FlavorText() }),
            .. Enum.GetValues<NonogramSkinKey>().SelectMany(skin => new[] { skin.Name(), skin.FullName() }),
            .. Enum.GetValues<TowerSkinKey>().SelectMany(skin => new[] { skin.Name(), skin.FullName() }),
            .. AchievementTable.Instance.SelectMany(row => new[] { row.Key.Title(), row.ConditionType.ConditionDesc() }),
            .. Tables.Chore.Select(chore => chore.ChoreType.GoalText(chore.SubKey)),
            .. Enum.GetValues<PremiumCatTaskStage>().Except([Complete]).SelectMany(stage => new[]
            {
                TextMapper.PremiumCatRewardLabel(stage), Snow.PremiumCatRewardCondition(stage).Base,
                Snow.PremiumCatRewardUnlock(stage).Base,
            }),
        ];

        Assert.Empty(
            from key in keys
            where !LangPack.Textset(key.Textset).TryGet(key.Lid, out _)
            select $"{key.Textset}.txt lacks the line '{key.Lid}:'");
    }

    [Fact]
    public void Every_usage_has_a_provider() => Assert.All(
        typeof(GameUsage).GetFields(),
        usage => Assert.NotNull(new TextVarMaster().CreateProvider((TextUsage)usage.GetValue(null)!)));

    [Theory]
    [InlineData(GameUsage.InteriorName, 2017, "Flask Tunnel")]
    [InlineData(GameUsage.TreasureName, 0, "First Bowl")]
    [InlineData(GameUsage.PhotoName, 1702, "Waiting Up")]
    [InlineData(GameUsage.OrgelName, 0x12, "Snow Globe Waltz")]
    [InlineData(GameUsage.LanguageName, (int)Lang.Ukrainian, "Українська")]
    [InlineData(GameUsage.AchievementState, 2, "3")]
    [InlineData(GameUsage.AchievementState, 100, "All done")]
    [InlineData(GameUsage.AchievementState, 101, "Locked")]
    [InlineData(GameUsage.AscensionGrade, 2, "Grade II")]
    [InlineData(GameUsage.AscensionTierShortName, 10, "Silver 3")]
    [InlineData(GameUsage.AscensionTierName, 22, "Step Stool Bronze 1")]
    [InlineData(GameUsage.AscensionTierNameQuestionized, 22, "???? ????? Bronze 1")]
    public void A_variable_names_a_thing_of_the_game(TextUsage usage, int value, string expected) =>
        Assert.Equal(expected, TextResolver.Resolve(TextForm.Var(usage, value)));

    [Fact]
    public void A_locked_thing_says_what_it_waits_for()
    {
        var missions = new MissionResultRepo([]);
        var resolver = new UnlockConditionResolver(new(missions));

        Assert.Equal("Someone is waiting for the Key-Shaped Parcel.", Say(resolver.FormatUnlockConditionForAlbum(Holiday)));
        Assert.Matches(@"^Someone will come by at tower level \d\.$", Say(resolver.FormatUnlockConditionForAlbum(Rock)));
        Assert.Equal("On sale from tower level 2.", Say(resolver.FormatUnlockConditionForInteriorShop(new(8))));
        Assert.Equal(
            "On sale once you have granted Clover 2 wishes.", Say(resolver.FormatUnlockConditionForInteriorShop(new(2002))));
        Assert.Equal("On sale once 4 cats live in the tower.", Say(SkinUnlockCondition.CreateCatCount(4).UnlockText()));
        Assert.StartsWith("A present from Linen", Say(SkinUnlockCondition.CreatePremiumCatEvent(Ghost).UnlockText()));
        Assert.Equal("20 pencils", Say(Ghost.PremiumCatRewardName(_0)));

        missions.SetAllCompleted();
        Assert.Equal("Somebody would like to move in!", Say(resolver.FormatUnlockConditionForAlbum(Rock)));

        static string Say(TextForm form) => TextResolver.Resolve(form);
    }

    [Fact]
    public void Every_language_has_its_own_name_units_and_months_in_letters_that_the_fonts_have()
    {
        var context = new BakeContext(new(Path.Combine(Checkout.Root, "assets")), EnglishTexts.Root);
        var english = new EnglishTexts(context);
        using var letters = new FontLetters(context);

        Assert.All(LangUtils.Ordered, lang =>
        {
            Assert.Empty(letters.Mistakes(lang.GetName()));
            Assert.DoesNotContain(
                new Translation(context, english, lang).Lines,
                line => line is { IsMissing: true, Key.Textset: TextsetId.TimeUnit or TextsetId.MonthDay });
        });
        Assert.Equal(["No font has the letter 'ᚠ' (U+16A0)."], letters.Mistakes("é\u00AD\uE003\nᚠᚠ"));
    }
}
