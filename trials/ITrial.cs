namespace Lanternloft.Trials;

/// <summary>A program too long for a test, started by <c>./check trial NAME</c>. Every such class is found.</summary>
public interface ITrial
{
    string Name { get; }

    /// <summary>One line on what it does and which arguments it takes.</summary>
    string Summary { get; }

    /// <returns>Whether the trial was passed.</returns>
    bool Run(string[] arguments, TextWriter report);
}
