using Lanternloft.GameRules;

namespace Lanternloft.World;

/// <summary>Keeps what the cat in the topmost room of a view says from lying under the counters.</summary>
static class Headroom
{
    // From a room's floor to where bubbles begin, and to the end of a view that shows them below the counters.
    const float Bubbles = 5, Least = 11.2f, Good = 11.6f;

    /// <returns>The camera's height, or as much more as the counters need.</returns>
    public static float Make(float y, float orthoSize, int storeys)
    {
        float top = y + orthoSize - TowerGeometry.LobbyHeight;
        int room = Math.Min((int)MathF.Floor((top - Bubbles) / TowerGeometry.BoxHeight), storeys - 1);
        float above = top - room * TowerGeometry.BoxHeight;
        return room >= 0 && above < Least ? y + Good - above : y;
    }
}
