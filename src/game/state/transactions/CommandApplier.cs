namespace Lanternloft.State;

/// <summary>Applies commands to one player. What each does stands in its own record.</summary>
public sealed class CommandApplier(UserState user) : ICommandApplier
{
    public bool Check(IReadOnlyList<Command> commands)
    {
        var check = new CommandCheck(user.Data);
        return commands.All(check.Passes);
    }

    public void Apply(Command command) => command.Apply(user);
}
