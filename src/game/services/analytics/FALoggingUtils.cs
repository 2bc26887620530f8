using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Services;

/// <summary>The parameters that many events share, under their short keys.</summary>
public static class FALoggingUtils
{
    extension(FABuilder b)
    {
        public FABuilder SystemLanguage() => b.Add("SL", (int)Platform.Facts.Language);
        public FABuilder GameLanguage() => b.Add("GL", LangProvider.Lang.Val());
        public FABuilder TextsetId(TextsetId textset) => b.Add("TI", (int)textset);

        public FABuilder Gold(UserData user) => b.Add("G", user.Wallet.Gold.Val);
        public FABuilder Gem(UserData user) => b.Add("GM", user.Wallet.Gem.Val);
        public FABuilder Pencil(UserData user) => b.Add("P", user.PencilState.Pencil.Value);

        public FABuilder CatType(CatType cat) => b.Add("CT", (int)cat);
        public FABuilder CatCount(UserData user) => b.Add("CC", user.CatRepo.Count);
        public FABuilder InteriorKey(InteriorKey interior) => b.Add("IK", interior.Val);
        public FABuilder InteriorIndex(InteriorIndex index) => b.Add("II", (int)index);
        public FABuilder MissionKey(MissionKey mission) => b.Add("MKR", (int)mission.Cat).Add("MKS", (int)mission.Idx);
        public FABuilder MissionCompleteCount(UserData user) => b.Add("MC", user.MissionResult.TotalCompletedMissionCount);

        public FABuilder NonogramNormalLevel(UserData user) => b.Add("N2_NL", (int)user.NonogramProgress.NormalLevel);
        public FABuilder NonogramHardLevel(UserData user) => b.Add("N2_HL", (int)user.NonogramProgress.HardLevel);
        public FABuilder ThemeCompleteCount(UserData user) => b.Add("TC", user.NonogramResult.CountCompletedTheme());
        public FABuilder ClaimableThemeCount(UserData user) => b.Add("ClaimableThemeCount", user.NonogramThemeRewards.Count);
        public FABuilder TrackTheme(NonogramMainTrackTheme of) => b.Add("TT", of.Track.Value()).Add("TH", (int)of.Theme);

        public FABuilder Level(NonogramGradedLv lv) =>
            b.Add("LD", (int)lv.Track).Add("LG", (int)lv.Grade).Add("LI", (int)lv.Index);

        public FABuilder LevelPlayTime(float seconds) => b.Add("LevelPlayTime", seconds);
        public FABuilder StarCount(byte stars) => b.Add("SC", stars);

        public FABuilder GiftKey(GiftKey gift) => b.Add("GK", (int)gift);
        public FABuilder TreasureKey(TreasureKey treasure) => b.Add("TK", treasure.Flat());
        public FABuilder PremiumCatTaskStage(PremiumCatTaskStage stage) => b.Add("TS", (int)stage);

        public FABuilder IsTutorial(bool isTutorial) => b.Add("IT", isTutorial);
        public FABuilder ActionTaken(bool isTaken) => b.Add("AT", isTaken);
        public FABuilder IsUnlocked(bool isUnlocked) => b.Add("IsUnlocked", isUnlocked);
        public FABuilder IsPerfect(bool isPerfect) => b.Add("IsPerfect", isPerfect);
    }
}
