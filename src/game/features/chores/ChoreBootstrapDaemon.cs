using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>Sets the time of the first chore, one interval after enough cats have moved in.</summary>
public sealed class ChoreBootstrapDaemon : IDisposable
{
    readonly UserData _user;
    readonly ITransactor _transactor;
    readonly ScopeCancellation _scope;
    readonly CommandSubscriber _subscriber;

    public ChoreBootstrapDaemon(UserData user, ITransactor transactor, TransactionNotifier notifier, ScopeCancellation scope)
    {
        (_user, _transactor, _scope) = (user, transactor, scope);
        _subscriber = new CommandSubscriber(notifier, this).Subscribe(CommandType.CatAdd, () => RescheduleAsync().Forget());
        RescheduleAsync().Forget();
    }

    bool IsOwed => !_user.ChoreSchedule.IsBootstrapped() && _user.CatRepo.Count >= GameConfig.Chore_Hurdle_Cats;

    public void Dispose() => _subscriber.Unsubscribe();

    async Task RescheduleAsync()
    {
        if (!IsOwed) return;

        await Wait.While(() => _transactor.IsRunning, _scope.Token);
        if (IsOwed) _transactor.ExecuteChoreReschedule();
    }
}
