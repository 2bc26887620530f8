using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>What one of a premium cat's tasks pays: pencils, a board or a tower.</summary>
public sealed class RewardIcon : Component
{
    [TemplateField] UIIcon _pencilIcon = null!;
    [TemplateField] SkinIconGraphic _nonogramSkinIcon = null!, _towerSkinIcon = null!;

    public void FillContent(CatType cat, PremiumCatTaskStage stage, RewardIconCatalog catalog)
    {
        _pencilIcon.SetGOActive(false);
        _nonogramSkinIcon.SetGOActive(false);
        _towerSkinIcon.SetGOActive(false);
        if (stage == PremiumCatTaskStage._2) Show(_nonogramSkinIcon, cat.PremiumCatNonogramSkinReward());
        else if (stage == PremiumCatTaskStage._4) Show(_towerSkinIcon, cat.PremiumCatTowerSkinReward());
        else
        {
            _pencilIcon.Sprite = catalog.Pencil(stage)
                ?? throw new ArgumentOutOfRangeException(nameof(stage), stage, $"{catalog.Name} has no pencils for it.");
            _pencilIcon.SetGOActive(true);
        }
    }

    static void Show(SkinIconGraphic icon, SkinKey skin)
    {
        icon.Set(skin);
        icon.SetGOActive(true);
    }
}
