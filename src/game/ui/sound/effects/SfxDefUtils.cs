namespace Lanternloft.UI;

/// <summary>For sounds that last as long as something goes on, such as a broom's.</summary>
public static class SfxDefUtils
{
    public static AudioSource PlayWithFadeIn(this SfxDef sfxDef, float fadeInTime, bool loop = false)
    {
        SfxDef sound = sfxDef.Pick();
        AudioSource voice = sound.Play(volumeOverride: 0, loop);
        voice.TweenFade(sound.SampleVolume(), fadeInTime).SetDelay(sound.Delay);
        return voice;
    }

    public static void FadeOutAndDestroy(this AudioSource voice, float fadeOutTime)
    {
        TweenManager.KillTweens(voice);
        voice.TweenFade(0, fadeOutTime).OnComplete_DestroyTargetHost();
    }
}
