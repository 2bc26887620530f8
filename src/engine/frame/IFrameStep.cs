namespace Lanternloft.Engine;

/// <summary>Something that <see cref="FrameLoop.EveryFrame"/> runs once a frame.</summary>
public interface IFrameStep
{
    /// <returns>Whether it wants to run again in the next frame.</returns>
    bool Step();
}
