using Lanternloft.UI;

namespace Lanternloft.Tests;

/// <summary><see cref="Frames"/> with the game's sound players, and no drawing. Every load takes one frame.</summary>
sealed class SoundStage : Frames
{
    public SoundStage()
    {
        AssetLoad.TakesOneFrame = true;
        HeldClock.Init();
        Host = AudioHost.Install();
        Step();
    }

    public AudioHost Host { get; }

    public MixTap Tap => new(this);

    /// <summary>The host's voices that are playing, in the order in which they were made.</summary>
    public AudioSource[] Voices
    {
        get
        {
            List<AudioSource> all = [];
            Host.SceneObject.GetAll(all);
            return [.. all.Where(voice => voice.IsPlaying)];
        }
    }

    public static SfxDef Effect(string name) => B.LoadSync<SfxDef>(AddressUtils.Of(name))!;

    public override void Dispose()
    {
        (AudioMaster.BgmMuted, AudioMaster.SfxMuted) = (false, false);
        base.Dispose();
        AssetLoad.TakesOneFrame = false;
    }
}
