namespace Lanternloft.State;

/// <summary>Lets the services of a home ask for the player, or for just the model that they need.</summary>
public static class UserDataInstaller
{
    public static void BindUserState(InstallScheme scheme, UserState user)
    {
        scheme.Bind(user);
        scheme.Bind(user.Pref);
        BindUserData(scheme, user.Data);
        scheme.BindProvider(_ => user.CatNewMarks);
        scheme.BindProvider(_ => user.InteriorNewMarks);

        scheme.BindProvider(_ => new MainQuestProvider(Tables.Instance, user.Data));
        scheme.Bind<SideMissionProvider>();
        scheme.BindProvider(_ => new MissionProgressProvider(user.Data.CatRepo, Tables.Mission));
        scheme.Bind<QuestManager>();

        scheme.Bind<AdFreePrivilege>();
        scheme.Bind<FriendMedalRegistry>();
        scheme.Bind<TowerLevelCalc>();
        scheme.Bind<UnlockConditionResolver>();
    }

    public static void BindUserData(InstallScheme scheme, UserData data)
    {
        object[] models =
        [
            data, data.PlayId, data.Wallet, data.PencilState, data.CatRepo, data.MissionResult, data.ChoreSchedule,
            data.NonogramProgress, data.Ascension, data.NonogramResult, data.NonogramThemeRewards, data.TowerSkinInven,
            data.NonogramSkinInven, data.AchievementRepo, data.TotemState, data.GiftUncoverReg, data.TreasureProgressRepo,
            data.PremiumCatEvent, data.PremiumCatGathering, data.OrgelEvent, data.LanternWorld, data.Statistics, data.FlagList,
            data.Referral, data.PiggyBank,
        ];
        foreach (object model in models) scheme.Bind(model.GetType(), model);
    }
}
