using Lanternloft.Services;
using Lanternloft.Text;

namespace Lanternloft.Features;

static class SettingsTelly
{
    public static void ClickHelp() => FA.Log("Settings_ClickHelp");

    public static void ToggleColorBlindMode(bool isOn) => FA.Begin("Settings_ToggleColorBlindMode").Add("O", isOn).Log();

    public static void CommunityVisitClicked(bool rewardClaimed) =>
        FA.Begin("Settings_CommunityVisitClicked").Add("RewardClaimed", rewardClaimed).Log();

    public static void LanguagePopupOpen() => FA.Begin("Settings_LanguagePopupOpen").SystemLanguage().GameLanguage().Log();

    public static void LanguageChanged(Lang from, Lang to) => FA.Begin("Settings_LanguageChanged")
        .SystemLanguage().Add("NewLanguage", to.Val()).Add("OldLanguage", from.Val()).Log();
}
