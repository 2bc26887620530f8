namespace Lanternloft.Dialogues;

/// <summary>Runs commands that the scenario player does not know itself.</summary>
public interface ICommandExecutor
{
    bool CanExecute(ScenarioCommand? command);

    Task<CommandControl> ExecuteAsync(ScenarioCommand command, CancellationToken ct);

    /// <summary>Called at the end of every scene, however it ended.</summary>
    void Cleanup() { }
}
