using Lanternloft.UI;

namespace Lanternloft.Tower;

/// <summary>A bush that shivers and sheds a few leaves.</summary>
public sealed class BushFx : Component, IDeferredOwner<ParticleSystem>
{
    const int LeavesAShiver = 6;

    DeferredInstance<ParticleSystem>? _particles;

    /// <summary>Each leaf has one of these colours.</summary>
    [TemplateField] public ColorGradient? ParticleColor { get; private set; }

    /// <summary>A punch that is running is completed first, so that the scale does not drift.</summary>
    public static void KillAndPlayPunch(Node bush)
    {
        TweenManager.KillTweens(bush, complete: true);
        bush.TweenPunchScale(new(0.04f), 0.7f, vibrato: 8, elasticity: 0.65f);
    }

    public void Play()
    {
        KillAndPlayPunch(Node);
        SfxPlayer.LoadAndPlay(Address.Sfx_Bush);
        ShedAsync().Forget();
        Taptic.Impact(ImpactFeedback.Light);
    }

    void IDeferredOwner<ParticleSystem>.OnRaised(ParticleSystem leaves) => leaves.StartColors = ParticleColor;

    async Task ShedAsync()
    {
        _particles ??= new(Address.Tower_Object_BushParticle, Node, this, lifetime: Lifetime);
        _particles.Show();
        (await _particles.RaiseAsync(Lifetime)).Emit(LeavesAShiver);
    }
}
