namespace Lanternloft.State;

/// <summary>The badge on the otherland's entrance. While it is suppressed it stays hidden, but remembers its news.</summary>
public sealed class OtherlandEntranceNewMark
{
    readonly UserData _user;
    readonly OtherlandEntranceStageManager _stageManager;
    bool _hasNews, _isSuppressed;

    public OtherlandEntranceNewMark(UserData user, OtherlandEntranceStageManager stageManager, TransactionNotifier notifier)
    {
        (_user, _stageManager) = (user, stageManager);
        Reset();

        stageManager.OnCanAdvance += _ => Set();
        notifier.SubscribeTransaction(this, TransactionType.CatRelationshipToMax, () =>
        {
            if (OtherlandUtils.CanMakeProgressOnTotemMission(user)) Set();
        });
    }

    /// <summary>Whether the badge shows.</summary>
    public ReactiveEnum<bool> Value { get; } = new(false);

    public static implicit operator bool(OtherlandEntranceNewMark mark) => mark.Value.Value;

    public void Set() => Change(hasNews: true, _isSuppressed);
    public void Unset() => Change(hasNews: false, _isSuppressed);
    public void Suppress() => Change(_hasNews, isSuppressed: true);
    public void Unsuppress() => Change(_hasNews, isSuppressed: false);

    /// <summary>Looks anew whether there is anything to do at the entrance or behind it.</summary>
    public void Reset() =>
        Change(_stageManager.CanAdvanceAny || OtherlandUtils.CanMakeProgressOnTotemMission(_user), _isSuppressed);

    void Change(bool hasNews, bool isSuppressed)
    {
        (_hasNews, _isSuppressed) = (hasNews, isSuppressed);
        Value.Value = hasNews && !isSuppressed;
    }
}
