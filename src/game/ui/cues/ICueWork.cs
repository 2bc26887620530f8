namespace Lanternloft.UI;

/// <summary>Something that an entry of a cue sheet starts and can wait for, other than a tween.</summary>
public interface ICueWork
{
    bool IsWorking { get; }

    /// <summary>Jumps to the end.</summary>
    void Complete();

    /// <summary>Stops where it stands.</summary>
    void Kill();
}
