using Lanternloft.HUD;

namespace Lanternloft.Nonogram;

/// <summary>Shows a dot while there is a board skin that the player has not seen.</summary>
public sealed partial class NonogramSkinBadgeController : Component
{
    [TemplateField] SceneObject _badge = null!;

    void DI_Constructor(Badges badges) => badges.Bind(BadgeKey.NonogramSkin, _badge);
}
