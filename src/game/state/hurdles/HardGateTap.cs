namespace Lanternloft.State;

/// <summary>Whether the player has opened the hard track by tapping its gate.</summary>
public enum HardGateTap : byte
{
    Untapped = 0,
    Tapped = 1,
}
