using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>The order of the rooms, the looks of the tower, and achievements.</summary>
public sealed class TowerCommands(
    TowerSkinInven towerSkins, AchievementRepo achievements, AchievementFulfillCheckDaemon achievementCheck,
    PopupStack popupStack)
{
    [Dizir("TowerEdit", "Turn On")]
    public string TowerEdit_On()
    {
        TowerEditAccess.SetCandyOn(true);
        return "Tower Edit is on for this test device.";
    }

    [Dizir("TowerEdit", "Turn Off")]
    public string TowerEdit_Off()
    {
        TowerEditAccess.SetCandyOn(false);
        return "Tower Edit is off: the selector shows its skins alone.";
    }

    [Dizir("Tower Skin", "Get All")]
    public string TowerSkin_GetAll()
    {
        foreach (TowerSkinKey skin in TowerSkinUtils.All) towerSkins.TryAdd(skin);
        return "Got All Tower Skins.";
    }

    [Dizir("Tower Skin", "Reset")]
    public string TowerSkin_Reset()
    {
        towerSkins.Clear();
        towerSkins.Add(TowerSkinKey.Day);
        return "Reset Done.";
    }

    [Dizir("Achievement", "Reset")]
    public string Achievement_Reset()
    {
        achievements.Clear();
        achievementCheck.ForceReinitialize();
        return "Achievement has reset.";
    }

    [Dizir("Achievement", "Open", CloseDizirPopup = true)]
    public void Achievement_Open() => popupStack.OpenAsync(Address.AchievementPopup).Forget();
}
