using Lanternloft.GameRules;
using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Keeps a cat that has just moved in in the spotlight, until the player has asked what it wishes for.</summary>
public sealed class CatIntroGate(InterruptionBarrier barrier, CatSpotlight spotlight) : IDisposable
{
    HoldBag? _holds;

    public CatType? Cat { get; private set; }

    public void Hold(CatType cat)
    {
        if (Cat is { } held) L.E($"Already held - held={held}, cat={cat}");
        Dispose();

        using var holds = new HoldBag();
        holds.Add(barrier.Scoped());
        holds.Add(spotlight.On(cat, CatBubbleMask.MissionAccept));
        (Cat, _holds) = (cat, holds.Keep());
    }

    /// <summary>Does nothing for any cat but the held one.</summary>
    public void Release(CatType cat)
    {
        if (Cat == cat) Dispose();
    }

    public void Dispose()
    {
        using (_holds) (Cat, _holds) = (null, null);
    }
}
