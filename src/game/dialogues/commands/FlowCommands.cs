using Lanternloft.Dialogues;

namespace Lanternloft.Cmd;

/// <summary>Stands where there is nothing to do.</summary>
public sealed record Null : ScenarioCommand
{
    public static readonly Null Instance = new();
}

/// <summary>Several commands as one step. What they would have follow, as a question does, is dropped.</summary>
public sealed record Multi(params ScenarioCommand[] Commands) : ScenarioCommand;

public sealed record Action(System.Action Callback) : ScenarioCommand;

/// <param name="Run">Its token ends when the scene is skipped.</param>
public sealed record Await(Func<CancellationToken, Task> Run) : ScenarioCommand;

public sealed record Delay(float Duration) : ScenarioCommand
{
    protected override string Describe() => FormattableString.Invariant($"Delay={Duration}");
}
