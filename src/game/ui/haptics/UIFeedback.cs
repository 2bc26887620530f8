namespace Lanternloft.UI;

/// <summary>Lets any element be felt and heard when it is pressed or clicked.</summary>
public sealed class UIFeedback : Component, IUIPointerDown, IUIPointerClick
{
    [TemplateField] public TapticFeedbackType PointerDownImpactFeedback { get; set; }

    [TemplateField] public SfxDef? PointerDownSfx { get; set; }

    [TemplateField] public TapticFeedbackType PointerClickImpactFeedback { get; set; }

    [TemplateField] public SfxDef? PointerClickSfx { get; set; }

    public void OnPointerDown(UIPointerData pointer) => Give(PointerDownImpactFeedback, PointerDownSfx);

    public void OnPointerClick(UIPointerData pointer) => Give(PointerClickImpactFeedback, PointerClickSfx);

    static void Give(TapticFeedbackType haptic, SfxDef? sound)
    {
        Taptic.Play(haptic);
        SfxPlayer.Play(sound);
    }
}
