using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The entrance to the otherland: a mission lets the player uncover it, and enough cats let them clear it.</summary>
public sealed class OtherlandEntranceStageManager
{
    readonly UserState _user;
    readonly ITransactor _transactor;
    readonly CommandSubscriber _watch;

    public OtherlandEntranceStageManager(UserState user, ITransactor transactor, TransactionNotifier notifier)
    {
        (_user, _transactor, _watch) = (user, transactor, new(notifier, this));

        // Only the save can say that it is open. The preference may be left from another save, as after a transfer.
        Stage = user.Data.FlagList.HasOpenOtherland() ? OtherlandEntranceStage.Open
            : user.Pref.OtherlandEntranceStage.Value == OtherlandEntranceStage.Hiding ? OtherlandEntranceStage.Hiding
            : OtherlandEntranceStage.Obstructing;
        Watch();
    }

    /// <summary>Raised once for each stage, when it becomes possible to leave it.</summary>
    public event Action<OtherlandEntranceStage>? OnCanAdvance;

    public OtherlandEntranceStage Stage { get; private set; }

    public bool CanAdvance_Hiding =>
        Stage == OtherlandEntranceStage.Hiding && _user.Data.MissionResult.IsCompleted(GameConfig.Otherland_Hurdle1_Mission);

    public bool CanAdvance_Obstructing =>
        Stage == OtherlandEntranceStage.Obstructing && _user.Data.CatRepo.CountRegular >= GameConfig.Otherland_Hurdle2_Cats;

    public bool CanAdvanceAny => CanAdvance_Hiding || CanAdvance_Obstructing;

    public bool CanAdvance(OtherlandEntranceStage stage) => stage switch
    {
        OtherlandEntranceStage.Hiding => CanAdvance_Hiding,
        OtherlandEntranceStage.Obstructing => CanAdvance_Obstructing,
        OtherlandEntranceStage.Open => false,
        _ => throw new ArgumentOutOfRangeException(nameof(stage), stage, "The entrance has no such stage."),
    };

    public void TransactEntranceStageToObstructing() => Enter(OtherlandEntranceStage.Obstructing);

    public void TransactEntranceStageToOpen()
    {
        Enter(OtherlandEntranceStage.Open);
        _transactor.ExecuteOtherlandEntranceOpen();
    }

    void Enter(OtherlandEntranceStage stage)
    {
        _user.Pref.OtherlandEntranceStage.Value = stage;
        Stage = stage;
        Watch();
    }

    void Watch()
    {
        _watch.Unsubscribe();
        if (CanAdvanceAny)
            OnCanAdvance?.Invoke(Stage);
        else if (Stage != OtherlandEntranceStage.Open)
            _watch.Subscribe(Stage == OtherlandEntranceStage.Hiding ? CommandType.MissionComplete : CommandType.CatAdd, Watch);
    }
}
