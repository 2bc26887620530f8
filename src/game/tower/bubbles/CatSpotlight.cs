using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.World;

namespace Lanternloft.Tower;

/// <summary>Leaves the player one thing to do: to tap what one cat offers.</summary>
public sealed class CatSpotlight(CatBubbleManager bubbles, WorldTapMask tapMask, Hud hud, CameraScrollLock scrollLock)
{
    public IDisposable On(CatType cat, CatBubbleMask offer)
    {
        using var holds = new HoldBag();
        holds.Add(bubbles.Focused(cat, offer));
        holds.Add(tapMask.Narrowed(LayerBits.WorldCanvas));
        holds.Add(hud.HideHome());
        holds.Add(scrollLock.Lock());
        return holds.Keep();
    }
}
