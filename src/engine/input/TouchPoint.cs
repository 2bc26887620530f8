namespace Lanternloft.Engine;

/// <summary>The numbers are stored in traces.</summary>
public enum TouchPhase : byte { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>What a pair of touches stands for that no finger made.</summary>
public enum MadeUp : byte
{
    None,

    /// <summary>Ctrl and the wheel, or a pinch on a trackpad.</summary>
    Pinch,

    /// <summary>A drag with the middle button.</summary>
    Drag,
}

/// <summary>One finger in one frame. Its id is small and stays the same until it is lifted.</summary>
public readonly record struct TouchPoint(
    int Id, TouchPhase Phase, Vector2 Position, bool IsPen = false, MadeUp MadeUp = MadeUp.None)
{
    public bool IsLifted => Phase is TouchPhase.Ended or TouchPhase.Cancelled;
}
