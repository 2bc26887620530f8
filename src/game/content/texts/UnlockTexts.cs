using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Content;

/// <summary>What the bubble over a locked cat or piece of furniture says.</summary>
public static class UnlockTexts
{
    extension(UnlockConditionResolver resolver)
    {
        public TextForm FormatUnlockConditionForAlbum(CatType cat) =>
            !resolver.ResolveUnlockCondition(cat).IsTowerLevel(out TowerLevel level)
                ? Form(TK(Lines.AlbumPopup.Bubble_NotFoundCatPremium)).Var_BoxKeyName(cat)
            : resolver.IsReached(level) ? TK(Lines.TowerLevelUpPopup.NewCatAvailable)
            : Form(TK(Lines.AlbumPopup.Bubble_NotFoundCat)).Var_TowerLevel(level);

        /// <param name="key">A piece that a mission puts on sale.</param>
        public TextForm FormatUnlockConditionForInteriorShop(InteriorKey key)
        {
            MissionKey mission = InteriorTable.Instance[key].ForceGetMissionKeyToCompleteForUnlock();
            return mission.IsMain()
                ? Form(TK(Lines.InteriorShop.Bubble_Locked_Level)).Var(resolver.LevelAfter(mission).Str())
                : Form(TK(Lines.InteriorShop.Bubble_Locked_Mission)).Var_CatName(mission.Cat).Var((mission.Idx + 1).Str());
        }
    }
}

/// <summary>What the bubble over a locked skin says.</summary>
public static class SkinUnlockText
{
    public static TextForm UnlockText(this SkinUnlockCondition condition) => condition.ConditionType switch
    {
        SkinUnlockConditionType.IAP => TK(Lines.SkinSelector.Bubble_Locked_Premium),
        SkinUnlockConditionType.CatCount => TextForm.Formatted(TK(Lines.SkinSelector.Bubble_Locked), condition.Argument),
        SkinUnlockConditionType.FriendInvite => TK(Lines.SkinSelector.Bubble_Locked_FriendInvite),
        SkinUnlockConditionType.PremiumCatEvent =>
            Form(TK(Lines.SkinSelector.Bubble_Locked_PremiumCatEvent)).Var_CatName((CatType)condition.Argument),
        SkinUnlockConditionType.Hidden => HiddenText(),
        _ => throw new ArgumentOutOfRangeException(nameof(condition), condition, "A skin that is never locked has no bubble."),
    };

    static TextForm HiddenText()
    {
        L.E("Attempted to build text for a hidden skin unlock condition. This should not happen.");
        return TextForm.Literal("???");
    }
}
