namespace Lanternloft.State;

public interface ICommandApplier
{
    /// <summary>Looks at a whole transaction without changing anything. Throws when a command's target is not there.</summary>
    /// <returns>False, and logged, when the transaction claims a reward that is not due.</returns>
    bool Check(IReadOnlyList<Command> commands);

    void Apply(Command command);
}
