using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

public static class TitleUtils
{
    /// <summary>Tells the analytics that the home is up, and how far its player has come.</summary>
    public static void LogLoadEnded(UserData save, Lang gameLanguage)
    {
        FABuilder report = FA.Begin("TowerScene_LoadEnded")
            .Add("ComeBackInterval", save.SaveTimestamp.IsDefault ? 0 : (Chrono.Now() - save.SaveTimestamp).Val)
            .Add("CC", save.CatRepo.Count)
            .Add("N2_NL", (int)save.NonogramProgress.NormalLevel)
            .Add("N2_HL", (int)save.NonogramProgress.HardLevel)
            .Add("MC", save.MissionResult.TotalCompletedMissionCount)
            .Add("G", save.Wallet.Gold.Val)
            .Add("GM", save.Wallet.Gem.Val)
            .Add("P", save.PencilState.Pencil.Value)
            .Add("SL", (int)Platform.Facts.Language)
            .Add("GL", gameLanguage.Val());
        if (Taptic.AndroidTierCode() is { } tiers) report.Add("HapticTiers", tiers);
        report.Log();
    }
}
