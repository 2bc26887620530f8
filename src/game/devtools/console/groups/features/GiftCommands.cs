using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Devtools;

/// <summary>The gift shop, and which cats each gift was found to suit.</summary>
public sealed class GiftCommands(UserData userData, UserPref userPref)
{
    [Dizir("Gift", "Uncover All Matches")]
    public string Gift_UncoverAllMatches()
    {
        foreach (GiftInfo gift in Tables.Gift)
            userData.GiftUncoverReg.ForceSet(gift.Key, (byte)BitField32.Ones(gift.CountMatch()).GetValue());
        return "All gifts are uncovered.";
    }

    [Dizir("Gift", "Clear Matches")]
    public void Gift_ClearMatches() => userData.GiftUncoverReg.Clear();

    [Dizir("Gift", "Reset All Slot")]
    public string Gift_ResetAllSlot()
    {
        userData.GiftSlotCount = UserData.NewbGiftSlotCount;
        return "All slots are reset.";
    }

    [Dizir("Gift", "Restock Ad Reset")]
    public string Gift_RestockAdReset()
    {
        userPref.GiftRestockAd.Delete();
        return "Gift restock ad watch count has been reset.";
    }

    /// <summary>Puts the player where the shop is about to be discovered: at the end of the first cat's missions.</summary>
    [Dizir("Gift", "Unlock Flow", Relaunch = true)]
    public string Gift_UnlockFlow()
    {
        userData.CatRepo[CatType.Normal].InteriorInven.Add(Tables.Mission.WholeRequiredInteriors(CatType.Normal));
        userData.GiftSlotCount = UserData.NewbGiftSlotCount;
        foreach (CatModel cat in userData.CatRepo) cat.TreasureInven.Reset();
        userData.TreasureProgressRepo.Clear();
        userPref.TreasureOpenableShown.Delete();
        userData.MissionResult.Reset();
        userData.MissionResult.CompleteUntil(GameConfig.GiftShop_Hurdle_Mission);
        userData.GiftUncoverReg.Remove(default);
        userData.Statistics.GiftGave = 0;
        userData.FlagList.Set(FlagKey.OtherlandOpen);
        return "Gift unlock flow will be started.";
    }
}
