using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The keyboard, as the controls may hear it.</summary>
public static class GameInput
{
    /// <summary>Whether a key may work that button now: it takes taps, input is not locked, and no popup lies above it.</summary>
    public static bool Reaches(Clickable button, TouchManager? touch) =>
        touch is { Active: true } && button.IsInteractable()
        && button.SceneObject.GetUp<BackKeyReceiver>() is null or { HasKeyboard: true };
}
