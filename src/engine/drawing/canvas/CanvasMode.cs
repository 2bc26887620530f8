namespace Lanternloft.Engine;

public enum CanvasMode : byte
{
    /// <summary>Only for code that asks. Every canvas needs a camera, so this behaves like <see cref="Camera"/>.</summary>
    Overlay,

    /// <summary>Placed before its camera each frame, and drawn by that camera alone.</summary>
    Camera,

    /// <summary>Stays where it stands, and sorts with the world renderers.</summary>
    World,
}
