namespace Lanternloft.UI;

/// <summary>Lets the events of a clip be heard and felt.</summary>
public sealed class AnimationCommonEventHandler : Component
{
    public void PlaySfx(SfxDef? sfxDef) => SfxPlayer.Play(sfxDef);

    public void TapticImpact(ImpactFeedback feedbackType) => Taptic.Impact(feedbackType);

    public void TapticFeedback(TapticFeedbackType feedbackType) => Taptic.Play(feedbackType);
}
