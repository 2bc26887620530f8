using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>A heap of pencils, and then the board skins that came with it.</summary>
public sealed class PencilBundleLongtake : BundleLongtake
{
    [TemplateField] MoneyAwardSequence _cut1 = null!;
    [TemplateField] SkinAwardLongtake _cut2 = null!;
    [TemplateField] Sprite? _productSprite;

    protected override async Task CelebrateAsync(IAPReward reward, PanelFrame.DimHold dim)
    {
        _cut2.SceneObject.SetActive(false);
        await _cut1.PlayAsync(reward.Pencil, _productSprite);
        await AwardSkinsThenCloseAsync(_cut2, reward.NonogramSkins, dim);
    }
}
