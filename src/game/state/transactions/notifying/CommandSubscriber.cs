namespace Lanternloft.State;

/// <summary>One owner's subscriptions to commands, to be ended together. Copies share them.</summary>
public readonly struct CommandSubscriber(TransactionNotifier notifier, object key)
{
    readonly List<CommandType> _subscribedCommands = [];

    public CommandSubscriber Subscribe(CommandType type, Action<Command> callback)
    {
        notifier.SubscribeCommand(key, type, callback);
        _subscribedCommands.Add(type);
        return this;
    }

    public CommandSubscriber Subscribe(CommandType type, Action callback) => Subscribe(type, _ => callback());

    public void Unsubscribe()
    {
        foreach (CommandType type in _subscribedCommands)
            notifier.UnsubscribeCommand(key, type);
        _subscribedCommands.Clear();
    }
}
