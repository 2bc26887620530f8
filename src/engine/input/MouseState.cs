namespace Lanternloft.Engine;

/// <summary>The mouse and its main button in one frame.</summary>
/// <param name="IsPresent">False before it first moves, and from a loss of focus until it moves in the window again.</param>
/// <param name="Down">The button went down in this frame; it is then also <paramref name="Held"/>.</param>
/// <param name="Up">The button was let go in this frame. A press that ends by a loss of focus has no such frame.</param>
public readonly record struct MouseState(bool IsPresent, Vector2 Position, bool Down, bool Held, bool Up);
