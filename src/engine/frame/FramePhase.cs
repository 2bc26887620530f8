namespace Lanternloft.Engine;

/// <summary>The places in a frame where <see cref="FrameLoop.Prepend"/> can put a step.</summary>
public enum FramePhase : byte
{
    /// <summary>Before the input is read.</summary>
    EarlyUpdate,

    /// <summary>Before the waits resume and the components update.</summary>
    Update,

    /// <summary>After the routines, before the animators.</summary>
    PreLateUpdate,

    /// <summary>After the late updates, before the particles.</summary>
    PostLateUpdate,
}
