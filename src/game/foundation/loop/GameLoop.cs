namespace Lanternloft.Foundation;

/// <summary>The engine's phases that game code may hook.</summary>
public enum LoopPhase : byte
{
    EarlyUpdate = FramePhase.EarlyUpdate,
    Update = FramePhase.Update,
    PreLateUpdate = FramePhase.PreLateUpdate,
    PostLateUpdate = FramePhase.PostLateUpdate,
}

public static class GameLoop
{
    /// <inheritdoc cref="FrameLoop.Prepend"/>
    public static void Prepend(Type owner, LoopPhase phase, Action tick) => FrameLoop.Prepend(owner, PhaseType(phase), tick);

    public static FramePhase PhaseType(LoopPhase phase) => Enum.IsDefined(phase)
        ? (FramePhase)phase
        : throw new ArgumentOutOfRangeException(nameof(phase), phase, "A frame has no such phase.");
}
