using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Devtools;

/// <summary>The icons of all board skins.</summary>
public sealed class SkinIconSheet : Component
{
    [TemplateField] SceneObject _icon = null!;

    protected override void OnAwake()
    {
        foreach (NonogramSkinKey skin in NonogramSkinUtils.All) _icon.ShownCopy(Node).Get<SkinIconGraphic>()!.Set(skin);
    }
}
