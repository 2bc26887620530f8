using Condition = Lanternloft.GameRules.AchievementConditionType;
using Theme = Lanternloft.GameRules.AchievementCardThemeKey;

namespace Lanternloft.Features;

public sealed class AchievementCardTheme
{
    [TemplateField] public Theme Key;
    [TemplateField] public Color ConditionDescColor, ProgressBarColor, CellColor;
}

public sealed class AchievementCardThemeCollection : DataAsset
{
    [TemplateField] AchievementCardTheme[] _themes = [];

    public AchievementCardTheme this[Theme key] => _themes[(int)key];
}

public readonly record struct AchievementCondArtifact(Theme Theme, Sprite? IconSprite);

/// <summary>The colours and the icon that go with what an achievement counts.</summary>
public sealed class AchievementCondArtifacts : DataAsset
{
    [TemplateField] Sprite? _iconFurniture, _iconCat, _iconGold, _iconPlayDays, _iconNonogram, _iconNonogramSkin;
    [TemplateField] Sprite? _iconGift, _iconTreasure, _iconOrgel;

    public AchievementCondArtifact this[Condition type] => type switch
    {
        Condition.CatCount or Condition.MissionCompleteCount => new(Theme.Yellow, _iconCat),
        Condition.InteriorCount or Condition.BoxInteriorCount => new(Theme.Pink, _iconFurniture),
        Condition.GoldEarn => new(Theme.Yellow, _iconGold),
        Condition.PlayDays => new(Theme.Yellow, _iconPlayDays),
        Condition.NonogramSkinCount or Condition.TowerSkinCount => new(Theme.Green, _iconNonogramSkin),
        Condition.GiftGiveCount or Condition.GiftUncoveredMatch => new(Theme.Yellow, _iconGift),
        Condition.TreasurePieceCount or Condition.TreasureCount => new(Theme.Pink, _iconTreasure),
        Condition.OrgelCount or Condition.OrgelLevelComplete => new(Theme.Pink, _iconOrgel),
        Condition.NonogramNormalLevelCompleteCount or Condition.NonogramHardLevelCompleteCount
            or Condition.NonogramThemeCompleteCount or Condition.AscensionLevelCompleteCount
            or Condition.AscensionThemeCrownCount or Condition.AscensionRosetteCount => new(Theme.Green, _iconNonogram),
        _ => Unknown(type),
    };

    static AchievementCondArtifact Unknown(Condition type)
    {
        L.E($"Unknown condition type: {type}");
        return new(Theme.Pink, null);
    }
}
