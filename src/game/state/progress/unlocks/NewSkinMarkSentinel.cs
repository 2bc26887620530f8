namespace Lanternloft.State;

/// <summary>Puts a badge on every skin that the player gets.</summary>
public sealed class NewSkinMarkSentinel : IDisposable
{
    readonly CommandSubscriber _subscriber;

    public NewSkinMarkSentinel(UserPref pref, TransactionNotifier notifier) => _subscriber = new CommandSubscriber(notifier, this)
        .Subscribe(CommandType.NonogramSkinAdd,
            added => pref.NonogramSkinNotiBadgeState.On(((NonogramSkinAddCommand)added).SkinKey))
        .Subscribe(CommandType.TowerSkinAdd,
            added => pref.TowerSkinNotiBadgeState.On(((TowerSkinAddCommand)added).SkinKey));

    public void Dispose() => _subscriber.Unsubscribe();
}
