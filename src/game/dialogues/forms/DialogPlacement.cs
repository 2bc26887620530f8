namespace Lanternloft.Dialogues;

public enum DialogSpot : byte { Bottom, Center, Frame }

/// <summary>Where the dialogue box stands. The default is the bottom of the screen.</summary>
/// <param name="Rise">From the frame's pivot up to the box's lower edge.</param>
public readonly record struct DialogPlacement(DialogSpot Spot, RectNode? Frame, float Rise)
{
    public static DialogPlacement Bottom => default;

    public static DialogPlacement Center => new(DialogSpot.Center, null, 0);

    /// <summary>The box follows the frame as it moves.</summary>
    public static DialogPlacement On(RectNode? frame) =>
        frame.IsAlive() ? new(DialogSpot.Frame, frame, 0) : throw new ArgumentNullException(nameof(frame));

    public DialogPlacement Raised(float by) => Spot == DialogSpot.Frame
        ? this with { Rise = Rise + by }
        : throw new InvalidOperationException($"{this} has no frame to rise over");

    public override string ToString() => Spot != DialogSpot.Frame ? Spot.ToString()
        : !Frame.IsAlive() ? "On(gone)"
        : Rise == 0 ? $"On({Frame.Name})"
        : FormattableString.Invariant($"On({Frame.Name}, rise={Rise})");
}
