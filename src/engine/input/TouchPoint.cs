namespace Lanternloft.Engine;

/// <summary>The numbers are stored in traces.</summary>
public enum TouchPhase : byte { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>One finger in one frame. Its id is small and stays the same until it is lifted.</summary>
public readonly record struct TouchPoint(int Id, TouchPhase Phase, Vector2 Position, bool IsPen = false)
{
    public bool IsLifted => Phase is TouchPhase.Ended or TouchPhase.Cancelled;
}
