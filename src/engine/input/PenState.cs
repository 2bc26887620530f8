namespace Lanternloft.Engine;

/// <summary>The pen above the screen in one frame. While it touches, it is among the touches instead.</summary>
/// <param name="Distance">From 0 to 1; none where the pen cannot tell.</param>
/// <param name="SeenAt">The <see cref="Clocks.RealNow"/> at which it last moved.</param>
/// <param name="ButtonPresses">How often its side button has been pressed so far.</param>
public readonly record struct PenState(bool IsHovering, Vector2 Position, float? Distance, double SeenAt, int ButtonPresses);
