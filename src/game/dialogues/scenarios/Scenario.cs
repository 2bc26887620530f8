using Lanternloft.Text;

namespace Lanternloft.Dialogues;

/// <summary>A scripted scene: commands in playing order, whose lines are those of one textset.</summary>
public sealed record Scenario(TextsetId Textset, List<ScenarioCommand> Commands);

/// <summary>Says what should happen, never how. One command may stand in many scenes, so it keeps no state.</summary>
public abstract record ScenarioCommand
{
    public sealed override string ToString() => Describe();

    protected virtual string Describe() => GetType().Name;
}

/// <summary>What must run after a command, before the scene goes on. The default is nothing.</summary>
public readonly record struct CommandControl(ScenarioCommand[]? Commands)
{
    public bool IsInvalid => Commands is null;

    public static CommandControl CreateExecute(ScenarioCommand[] commands) => new(commands);
}

/// <summary>Where a speaker stands.</summary>
public enum ScenarioChannel : byte { Left = 1, Right = 2 }

public static class ScenarioChannelUtils
{
    public static int Slot(this ScenarioChannel channel) => (int)channel - 1;
}
