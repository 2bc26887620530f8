namespace Lanternloft.Engine;

/// <summary>The callbacks of <see cref="Component"/>, so that one can be sent down a tree without a delegate.</summary>
enum Callback : byte
{
    Awake,
    Enable,
    Start,
    Update,
    LateUpdate,
    Disable,
    ParentChanging,
    ParentChanged,
    ChildrenChanged,
    CanvasChanged,
    GroupChanged,
    RectResized,
    Animated,
    Visible,
    Invisible,
    AppFocusGained,
    AppFocusLost,
    AppPaused,
    AppResumed,
    AppQuit,
}
