using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

/// <summary>A new player with 1000 gold and a transactor, and all that subscribers and the log have heard.</summary>
sealed class Booking : IDisposable
{
    readonly FixedClock _clock = new("2024-03-07 12:00");

    public Booking()
    {
        User = new(UserData.Newb(Today), UserPref.Transient());
        Data.Wallet.SetGold(new(1000));
        T = new TransactorImpl(User, new(), SaveFlag);

        foreach (CommandType type in Enum.GetValues<CommandType>()) T.Notifier.SubscribeCommand(this, type, Commands.Add);
        foreach (TransactionType type in Enum.GetValues<TransactionType>())
            T.Notifier.SubscribeTransaction(this, type, () => Transactions.Add(type));
    }

    public static StandardTime Now => Chrono.Now();
    public static GameDate Today => GameDate.Today();

    public UserState User { get; }
    public ITransactor T { get; }
    public SaveFlag SaveFlag { get; } = new();
    public LogCapture Log { get; } = new();
    public List<Command> Commands { get; } = [];
    public List<TransactionType> Transactions { get; } = [];

    public UserData Data => User.Data;
    public UserPref Pref => User.Pref;

    /// <summary>Asserts that the action leaves the save as it was, tells nobody, and leaves no transaction open.</summary>
    public void AssertChangesNothing(Action action)
    {
        byte[] before = Data.Flat();
        action();
        Assert.Equal(before, Data.Flat());
        Assert.Empty(Commands);
        Assert.Empty(Transactions);
        Assert.False(T.IsRunning);
    }

    public void Dispose()
    {
        Log.Dispose();
        _clock.Dispose();
    }
}
