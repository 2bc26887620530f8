using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using static Lanternloft.Content.TextKeys;

namespace Lanternloft.Content;

/// <summary>The texts of the game's things: <c>cat.Name()</c>, <c>piece.FlavorText()</c>.</summary>
public static class TextMapper
{
    public const int ThoughtsPerCat = 2, DiaryTagsPerCat = 4;

    extension(CatType cat)
    {
        public TextKey Name() => CatName(cat);
        public TextKey Quote() => CatQuote(cat, CatQuotePart.Quote);
        public TextKey DiaryTag(int index) => CatDiaryTag(cat, index);
        public TextKey DiaryDescription() => CatDiaryDescription(cat);
        public TextKey DiarySecret() => CatDiarySecret(cat);
        public TextKey SpeechBubble_Help() => CatSpeechBubble(cat, CatSpeechBubblePart.AskHelp);
        public TextKey SpeechBubble_Thanks() => CatSpeechBubble(cat, CatSpeechBubblePart.Thanks);
        public TextKey SpeechBubble_GiftMatch() => CatSpeechBubble(cat, CatSpeechBubblePart.GiftMatch);
        public TextKey SpeechBubble_GiftUnmatch() => CatSpeechBubble(cat, CatSpeechBubblePart.GiftUnmatch);
        public TextKey RandomThought(byte index) => CatRandomThought(cat, index);
        public TextKey SampleRandomThought() => CatRandomThought(cat, Rng.Shared.Int(0, ThoughtsPerCat));
        public TextKey OtherlandBoxNickName() => TotemMessageEntries(cat);
        public TextKey BoxCompleteThankYou() => CatFinaleLetterEntries(cat);
        public TextKey BoxKeyName() => PremiumCat_BoxKeyName(cat);
        public TextKey GatheringTokenName() => PlayPassEntries(cat);
        public TextKey FriendMedal_Title() => FriendMedal(cat, FriendMedalPart.Title);
        public TextKey FriendMedal_Content() => FriendMedal(cat, FriendMedalPart.Content);
        public TextKey FriendMedal_Thanks() => FriendMedalObtainEntries(cat);
        public TextKey PencilRefillNotification() => NotificationEntries(cat);
    }

    extension(InteriorKey key)
    {
        public TextKey Interior(InteriorNamePart part) => InteriorName(key.CatType, key.Index, part);
        public TextKey Name() => key.Interior(InteriorNamePart.Name);
        public TextKey FlavorText() => key.Interior(InteriorNamePart.FlavorText);
    }

    extension(TreasureKey key)
    {
        public TextKey Treasure(TreasurePart part) => TextKeys.Treasure(key.CatType, key.Index.B1(), part);
        public TextKey Name() => key.Treasure(TreasurePart.TreasureName);
        public TextKey FlavorText() => key.Treasure(TreasurePart.TreasureFlavorText);
        public TextKey PhotoName() => key.Treasure(TreasurePart.PhotoName);
        public TextKey PhotoQuote() => key.Treasure(TreasurePart.PhotoQuote);
    }

    public static TextKey Name(this GiftKey gift) => Gift(gift, GiftPart.Name);
    public static TextKey FlavorText(this GiftKey gift) => Gift(gift, GiftPart.FlavorText);
    public static TextKey Name(this NpcKey npc) => NpcName(npc);
    public static TextKey Name(this OrgelKey key) => OrgelName(key.Month, key.Ord);
    public static TextKey GoalText(this ChoreType choreType, byte choreIndex) => ChoreGoal(choreType, choreIndex);

    public static TextKey Name(this NonogramTrackTheme theme) => NonogramThemeName(theme);
    public static TextKey Name(this NonogramMainTrackTheme theme) => NonogramThemeName(theme);
    public static TextKey Name(this NonogramLevel level) => NonogramLevelName(level);
    public static TextKey Name(this NonogramMainLevel level) => NonogramLevelName(level);
    public static TextKey Name(this NonogramGradedLv level) => NonogramLevelName(level.Level);
    public static TextKey Name(this NonogramStandardLv level) => NonogramLevelName(level);

    public static TextKey Name(this NonogramSkinKey skin) => NonogramSkinName(skin, NonogramSkinNamePart.Name);
    public static TextKey FullName(this NonogramSkinKey skin) => NonogramSkinName(skin, NonogramSkinNamePart.FullName);
    public static TextKey Name(this TowerSkinKey skin) => TowerSkinName(skin, TowerSkinNamePart.Name);
    public static TextKey FullName(this TowerSkinKey skin) => TowerSkinName(skin, TowerSkinNamePart.FullName);
    public static TextKey Name(this SkinKey skin) => skin.AsNonogram(out var key) ? key.Name() : ((TowerSkinKey)skin.Key).Name();

    public static void GetNonogramTipTextKeys(int ruleIndex, out TextKey title, out TextKey desc, out TextKey message)
    {
        title = NonogramTipsEntries(ruleIndex, NonogramTipsEntriesPart.Title);
        desc = NonogramTipsEntries(ruleIndex, NonogramTipsEntriesPart.Desc);
        message = NonogramTipsEntries(ruleIndex, NonogramTipsEntriesPart.Message);
    }

    public static TextKey Desc(this Relationship relationship) => AlbumRelationship(relationship);
    public static TextKey Title(this AchievementKey key) => AchievementTitle(key);

    public static TextKey ConditionDesc(this AchievementConditionType conditionType, int subIndex = 0) =>
        AchievementConditionDesc(conditionType, subIndex);

    public static TextKey DivisionName(int division) => AscensionEntries(division);

    extension(AscensionTier tier)
    {
        public TextForm Name() => TextForm.Var(GameUsage.AscensionTierName, (int)tier);
        public TextForm NameDivisionQuestionized() => TextForm.Var(GameUsage.AscensionTierNameQuestionized, (int)tier);
        public TextForm ShortName() => TextForm.Var(GameUsage.AscensionTierShortName, (int)tier);
    }

    public static TextKey PremiumCatRewardLabel(PremiumCatTaskStage stage) => PremiumCat_Event(stage);

    extension(CatType cat)
    {
        public TextKey PremiumCatEventTitle() => PremiumCat_Cat_Event(cat, PremiumCat_Cat_EventPart.Title);

        public TextKey PremiumCatEventSpeech(PremiumCatTaskStage stage, bool claimable) => PremiumCat_Cat_Event(cat,
            claimable ? PremiumCat_Cat_EventPart.Speech_Claimable
            : stage.IsAllCompleted() ? PremiumCat_Cat_EventPart.Speech_AllComplete
            : PremiumCat_Cat_EventPart.Speech_Normal);

        public TextKey PremiumCatEventDesc(PremiumCatTaskStage stage) => PremiumCat_Cat_Event(cat,
            stage.IsAllCompleted() ? PremiumCat_Cat_EventPart.Desc_AllComplete
            : stage.OnlyOneTaskLeft() ? PremiumCat_Cat_EventPart.Desc_AtLast
            : PremiumCat_Cat_EventPart.Desc_BeforeLast);

        public TextKey PremiumCatRewardPopupSpeech(bool isOwningCat, PremiumCatTaskStage stage) => PremiumCat_Cat_Reward(cat,
            !isOwningCat ? PremiumCat_Cat_RewardPart.Speech_BeforePurchase
            : stage.IsAllCompleted() ? PremiumCat_Cat_RewardPart.Speech_AllComplete
            : PremiumCat_Cat_RewardPart.Speech_AfterPurchase);

        public TextForm PremiumCatRewardCondition(PremiumCatTaskStage stage) =>
            Form(PremiumCat_RewardEntries(PremiumCat_RewardEntriesPart.Condition, stage)).Var_CatName(cat);

        public TextForm PremiumCatRewardUnlock(PremiumCatTaskStage stage) =>
            Form(PremiumCat_RewardEntries(PremiumCat_RewardEntriesPart.Unlock, stage)).Var_CatName(cat);

        public TextForm PremiumCatRewardName(PremiumCatTaskStage stage) => stage switch
        {
            PremiumCatTaskStage._0 => PencilReward(GameConfig.PremiumCat_RewardPencil_1),
            PremiumCatTaskStage._1 => PencilReward(GameConfig.PremiumCat_RewardPencil_2),
            PremiumCatTaskStage._2 => cat.PremiumCatNonogramSkinReward().FullName(),
            PremiumCatTaskStage._3 => PencilReward(GameConfig.PremiumCat_RewardPencil_3),
            PremiumCatTaskStage._4 => cat.PremiumCatTowerSkinReward().FullName(),
            _ => throw new ArgumentOutOfRangeException(nameof(stage), stage, "That stage has no reward."),
        };
    }

    static TextForm PencilReward(Pencil pencils) => Form(TK(Lines.PremiumCat_RewardUI.Reward_Pencil)).Var($"{pencils.Value}");
}
