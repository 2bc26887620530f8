using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

public static class TitleUtils
{
    /// <summary>Tells the analytics that the home is up, and how far its player has come.</summary>
    public static void LogLoadEnded(UserData save)
    {
        FABuilder report = FA.Begin("TowerScene_LoadEnded")
            .Add("ComeBackInterval", save.SaveTimestamp.IsDefault ? 0 : (Chrono.Now() - save.SaveTimestamp).Val)
            .CatCount(save).NonogramNormalLevel(save).NonogramHardLevel(save).MissionCompleteCount(save)
            .Gold(save).Gem(save).Pencil(save).SystemLanguage().GameLanguage();
        if (Taptic.AndroidTierCode() is { } tiers) report.Add("HapticTiers", tiers);
        report.Log();
    }
}
