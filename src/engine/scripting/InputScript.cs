namespace Lanternloft.Engine;

/// <summary>Timed input, window sizes and screenshots that play in place of the devices. See docs/scripts.md.</summary>
public sealed class InputScript
{
    /// <summary>What every scripted frame counts, so that a script plays alike on any machine.</summary>
    public const double FrameTime = 1.0 / 60;

    InputScript(IEnumerable<ScriptStep> steps) => Steps = [.. steps.OrderBy(step => (step.Frame, step.FollowsFrame))];

    internal IReadOnlyList<ScriptStep> Steps { get; }

    /// <param name="name">What an error calls the text, such as the path of its file.</param>
    /// <exception cref="FormatException">A line is wrong; the message says which and why.</exception>
    public static InputScript Parse(string text, string name = "script") => new(new ScriptReader(name).Read(text));
}
