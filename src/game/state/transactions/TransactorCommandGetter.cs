namespace Lanternloft.State;

/// <summary>Reads what a builder has put into the transaction that it left open.</summary>
public static class TransactorCommandGetter
{
    public static GoldPlusCommand GetCommand_GoldPlus(this ITransactor t) => (GoldPlusCommand)t.GetCommand(CommandType.GoldPlus);

    public static PencilPlusCommand GetCommand_PencilPlus(this ITransactor t) =>
        (PencilPlusCommand)t.GetCommand(CommandType.PencilPlus);

    public static AchievementUpdateStageCommand GetCommand_AchievementUpdateStage(this ITransactor t) =>
        (AchievementUpdateStageCommand)t.GetCommand(CommandType.AchievementUpdateStage);
}
