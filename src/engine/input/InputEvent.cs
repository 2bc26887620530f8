namespace Lanternloft.Engine;

enum InputKind : byte
{
    MouseMove, MouseDown, MouseUp, Wheel,
    TouchDown, TouchMove, TouchUp, TouchCancel,
    KeyDown, KeyUp, Back,
    ReleaseAll,
}

/// <summary>One thing that a device or a script did.</summary>
/// <param name="Value">A position in screen points, or the wheel's notches.</param>
/// <param name="Id">The finger or the <see cref="Key"/>.</param>
readonly record struct InputEvent(InputKind Kind, Vector2 Value = default, int Id = 0);
