using System.Diagnostics.CodeAnalysis;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Changes the player's state directly, inside a transaction without commands.</summary>
public delegate void TransactionDelegate<in TArg>(UserState user, TArg arg);

/// <summary>The transactor of a running home: it changes one player, and asks for a save after each transaction.</summary>
[method: InjectConstructor]
public sealed class TransactorImpl(UserState user, TransactionNotifier notifier, SaveFlag saveFlag) : ITransactor
{
    readonly TransactorCore _core = new(new CommandApplier(user), notifier);

    public TransactionNotifier Notifier => _core.Notifier;
    public bool IsRunning => _core.IsRunning;

    internal UserState User => user;

    public bool TryGetCommand(CommandType type, [NotNullWhen(true)] out Command? command) =>
        _core.TryGetCommand(type, out command);

    public void AddCommand(Command command) => _core.AddCommand(command);
    public bool Begin(TransactionType type) => _core.Begin(type);
    public void Abort() => _core.Abort();

    public bool End()
    {
        try
        {
            return _core.End();
        }
        finally
        {
            saveFlag.SetDirty();
        }
    }

    public void ExecuteDelegate<TArg>(TransactionDelegate<TArg> del, TArg arg)
    {
        saveFlag.SetDirty();   // first, since a delegate that fails may have done half of its work
        del(user, arg);
    }
}
