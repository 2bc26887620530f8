using Lanternloft.GameRules;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Points a new player who has earned their first gold at the shop, and opens it.</summary>
public sealed class InteriorShop_Tutorial_Guide(
    InputLock inputLock, InterruptionBarrier barrier, PointerGuider pointerGuider, SceneObjectReg goReg,
    IInteriorShopStarter starter, ScopeCancellation scope)
{
    // The key lies in the corner, where a hand from straight above would be half off the screen.
    static readonly PointerGuideOption _pointing =
        new(PointerAngle: -35, MinTargetSize: new(188, 188), Fit: PointerGuideFit.Drawn);

    public async Task RunAsync()
    {
        pointerGuider.Prewarm();
        starter.Prewarm();

        // A popup would lie below the hand, where no tap reaches it.
        using (await barrier.WaitAndScopeAsync())
        {
            SceneObject shopKey;
            using (inputLock.Lock()) shopKey = await goReg.Poll(SceneObjectId.InteriorShopWidgetGuide, scope.Token);

            await pointerGuider.TapAsync(shopKey.Node, _pointing).UntilCut(scope.Token);
        }
        scope.Token.ThrowIfCancellationRequested();
        await starter.StartAsync(CatType.Normal);
    }
}
