namespace Lanternloft.Engine;

/// <summary>One button in one frame.</summary>
/// <param name="Down">It went down in this frame; it is then also <paramref name="Held"/>.</param>
/// <param name="Up">It was let go in this frame. A press that ends by a loss of focus has no such frame.</param>
public readonly record struct ButtonState(bool Down, bool Held, bool Up)
{
    internal bool HasChanged => Down || Up;

    internal ButtonState NextFrame => new(Down: false, Held, Up: false);

    internal ButtonState Turned(bool isHeld) => new(Down: isHeld && !Held, isHeld, Up: !isHeld && Held);
}

/// <summary>The mouse in one frame.</summary>
/// <param name="IsPresent">False before it first moves, outside the window, and after a loss of focus until it moves.</param>
public readonly record struct MouseState(
    bool IsPresent, Vector2 Position, ButtonState Left = default, ButtonState Right = default, ButtonState Middle = default)
{
    internal bool HasButtonChanged => Left.HasChanged || Right.HasChanged || Middle.HasChanged;

    internal bool IsAnyHeld => Left.Held || Right.Held || Middle.Held;

    internal MouseState NextFrame => new(IsPresent, Position, Left.NextFrame, Right.NextFrame, Middle.NextFrame);

    internal MouseState With(MouseButton button, bool isHeld) => button switch
    {
        MouseButton.Left => this with { Left = Left.Turned(isHeld) },
        MouseButton.Right => this with { Right = Right.Turned(isHeld) },
        _ => this with { Middle = Middle.Turned(isHeld) },
    };
}
