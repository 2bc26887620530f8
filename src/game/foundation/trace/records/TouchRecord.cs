namespace Lanternloft.Foundation;

/// <param name="Phase">A finger's <see cref="TouchPhase"/>, or a pointer's change as the touch layer numbers it.</param>
/// <param name="Pos">In screen pixels.</param>
public readonly record struct TouchRecord(int Frame, uint Id, byte Phase, Vector2 Pos);
