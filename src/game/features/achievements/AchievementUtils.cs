using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>The words on an achievement's card and toast.</summary>
public static class AchievementUtils
{
    const string HiddenCat = "???", HiddenGoal = "?";

    public static TextForm FormatTitleText(AchievementKey key, AchievementStage stage) =>
        TitleOf(key).Var_AchievementState(stage);

    public static TextForm FormatTitleTextAsLocked(AchievementKey key) => TitleOf(key).Var_AchievementStateLocked();

    public static TextForm FormatConditionText(AchievementInfo info, AchievementStage stage)
    {
        if (stage.IsAllCompleted()) stage = info.GetLastStage();
        (AchievementConditionType type, int goal) = (info.ConditionType, info.GetGoalForStage(stage));
        if (type != AchievementConditionType.BoxInteriorCount) return Form(type.ConditionDesc()).Var(goal);

        var cat = (CatType)info.ConditionArgument;
        return stage == info.GetLastStage()
            ? Form(type.ConditionDesc(subIndex: 1)).Var_CatName(cat)
            : Form(type.ConditionDesc()).Var_CatName(cat).Var(goal);
    }

    public static TextForm FormatConditionTextAsLocked(AchievementInfo info)
    {
        TextFormBuilder form = Form(info.ConditionType.ConditionDesc());
        return (info.ConditionType == AchievementConditionType.BoxInteriorCount ? form.Var(HiddenCat) : form).Var(HiddenGoal);
    }

    static TextFormBuilder TitleOf(AchievementKey key) =>
        Form(TK(Lines.AchievementPopup.Achievement_Title_Format)).Var_AchievementTitle(key);
}
