using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>A cat's small reactions: its voice, the squash of a tap, and hearts.</summary>
public static class CatFx
{
    const float PokedScale = 0.94f, PokeSeconds = 0.2f;
    const float HeartZ = 0.5f, HeartSeconds = 5;

    public static void PlayLantern() => SfxPlayer.LoadAndPlay(Address.Sfx_CatLantern);

    public static void Poke(Node cat, Vector3 restScale)
    {
        TweenManager.KillTweens(cat);
        cat.LocalScale = restScale * new Vector3(PokedScale, PokedScale, 1);
        cat.TweenScale(restScale.AsVector2(), PokeSeconds).SetEase(Ease.OutBack);
        PlayLantern();
    }

    public static void PrewarmHeart() => B.Prewarm(Address.Fx_Particle_Heart);

    /// <summary>The hearts are gone after five seconds, played or not.</summary>
    public static async Task<ParticleSystem> InstantiateHeartAsync(Vector2 position, bool play)
    {
        Template template = await B.Template(Address.Fx_Particle_Heart).ToTask()
            ?? throw new InvalidOperationException("The heart is not among the baked assets.");

        long stamp = Trace.Stamp();
        SceneObject heart = template.Instantiate(parent: null);
        Trace.Spawned(template, stamp);
        heart.Node.Position = new(position, HeartZ);
        heart.Destroy(HeartSeconds);

        ParticleSystem particles = heart.Get<ParticleSystem>()!;
        if (play) particles.Play();
        return particles;
    }

    public static void PlayHeart_Normal(Vector2 position) => InstantiateHeartAsync(position, play: true).Forget();

    /// <summary>A single heart.</summary>
    public static void PlayHeart_Short(Vector2 position)
    {
        PlayAsync().Forget();

        async Task PlayAsync()
        {
            ParticleSystem particles = await InstantiateHeartAsync(position, play: false);
            (particles.Seed, particles.MaxParticles) = (null, 1);
            particles.Play();
        }
    }
}
