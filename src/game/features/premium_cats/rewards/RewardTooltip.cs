using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Tells what an ornament on a premium cat's tree pays.</summary>
public sealed class RewardTooltip : Component
{
    public static readonly TooltipSkin
        Skin = new(Address.Tooltip_PremiumCatReward), SkinBelow = new(Address.Tooltip_PremiumCatRewardBelow);

    [TemplateField] LText _rewardTitle = null!, _rewardName = null!;
    [TemplateField] RewardIcon _rewardIcon = null!;
    [TemplateField] UIGraphic _ribbonBG = null!, _ribbonLight = null!, _ribbonDark = null!;

    [TemplateField] public SceneObject Checkmark { get; private set; } = null!;

    public void Fill(PremiumCatEventAssetCatalog assetCatalog, PremiumCatTaskStage stage, bool claimed)
    {
        _rewardTitle.SetTextVar(stage);
        _rewardName.SetText(assetCatalog.CatType.PremiumCatRewardName(stage));
        _rewardIcon.FillContent(assetCatalog.CatType, stage, assetCatalog.RewardIconCatalog);

        RewardColorScheme colors = assetCatalog.GetRewardColorScheme(stage);
        (_ribbonBG.color, _ribbonLight.color, _ribbonDark.color) = (colors.Ribbon_Base, colors.Ribbon_Light, colors.Ribbon_Dark);
        _rewardTitle.color = colors.Ribbon_Text;
        Checkmark.SetActive(claimed);
    }
}
