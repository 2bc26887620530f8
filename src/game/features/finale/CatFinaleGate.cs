using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Keeps a cat whose last piece has just come on its seat and in the spotlight, until its finale begins.</summary>
public sealed class CatFinaleGate(CatAnchorShuffleFlag anchorShuffleFlag, CatSpotlight spotlight)
    : CatGate(spotlight, CatBubbleMask.CatRelationshipMax)
{
    protected override IDisposable KeepStill() => anchorShuffleFlag.Pin();
}
