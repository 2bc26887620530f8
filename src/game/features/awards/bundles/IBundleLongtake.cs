using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>On the root of a popup that celebrates a purchase which has been granted already.</summary>
// TODO: open these from the home's celebration of purchases once it exists.
public interface IBundleLongtake
{
    /// <summary>The popup closes by itself, a little after this has ended.</summary>
    /// <param name="dim">A hold on the popup's own frame.</param>
    Task PlayAsync(IAPReward reward, PanelFrame.DimHold dim);
}

/// <summary>How a celebration ends whose bundle may hold board skins.</summary>
static class SkinSeries
{
    const float CloseAfterSkins = 0.3f, CloseWithoutSkins = 1;

    public static async Task AwardThenCloseAsync(
        Component celebration, SkinAwardLongtake skinAward, NonogramSkinMask skins, PanelFrame.DimHold dim)
    {
        celebration.ThrowIfDestroyed();
        int left = skins.Count;
        foreach (NonogramSkinKey skin in skins)
        {
            skinAward.SceneObject.SetActive(true);
            await skinAward.PlayAsync(skin, --left == 0 ? dim : null);
            celebration.ThrowIfDestroyed();
        }
        CloseAsync(celebration, skins.Any() ? CloseAfterSkins : CloseWithoutSkins).Forget();
    }

    static async Task CloseAsync(Component celebration, float afterSeconds)
    {
        await Wait.Seconds(afterSeconds, celebration.Lifetime);
        celebration.SceneObject.ExitUnlessLeft();
    }
}
