using Lanternloft.GameRules;

namespace Lanternloft.Features;

/// <summary>The selector's analytics.</summary>
readonly struct SkinTelly(SkinKind kind)
{
    readonly string _prefix = kind switch
    {
        SkinKind.Nonogram => "NonogramSkin",
        SkinKind.Tower => "TowerSkin",
        _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "There is no such kind of skin."),
    };

    public void PopupOpen(byte selected) => FA.Log(_prefix + "_PopupOpen", "CurrentSkinKey", selected);
    public void SkinSelected(byte key) => FA.Log(_prefix + "_SkinSelected", "TargetSkinKey", key);
    public void SkinPurchaseAttempt(byte key) => FA.Log(_prefix + "_SkinPurchaseAttempt", "TargetSkinKey", key);
    public void SkinPurchased(byte key) => FA.Log(_prefix + "_SkinPurchased", "TargetSkinKey", key);
}
