using Lanternloft.Baker;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class SfxTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly SoundStage _stage = new();
    readonly SfxDef _purr = new() { Clip = SoundStage.Effect("Sfx_Mousy_Purr").Clip };

    public void Dispose()
    {
        _stage.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void Every_effect_is_heard_at_a_fair_level_and_every_sound_address_has_one()
    {
        foreach ((string name, _) in SoundBank.Shipped.Effects)
        {
            AudioSource voice = SoundStage.Effect(name).Play();
            Vector2[] heard = _stage.Tap.Record(Math.Max(0.1, voice.Clip!.Length));
            float[] tenths = [.. heard.Chunk(AudioOutput.SampleRate / 10).Select(tenth => MixTap.DecibelsOf(tenth))];

            Assert.True(tenths[0] > -70, $"{name} begins late.");
            Assert.True(tenths.Max() is > -36 and < -14, $"{name} is heard at {tenths.Max()} dB, and music at about -26.");
            Assert.True(MixTap.PeakOf(heard) < 0.7, $"{name} leaves the music no room below the limiter.");
            voice.SceneObject.DestroyNow();
            _stage.Step();
        }

        Assert.All(Enum.GetNames<Address>().Where(name => name.StartsWith("Sfx_")),
            name => Assert.NotNull(SoundStage.Effect(name)));
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void A_group_plays_all_its_members_in_time()
    {
        var cats = (SfxDefGroup)SoundStage.Effect("Sfx_CatLantern");

        Assert.Equal(5, Enumerable.Range(0, 500).Select(_ => cats.Random().Clip).Distinct().Count());
    }

    [Fact]
    public void One_voice_too_many_cuts_the_oldest_quickly()
    {
        _purr.MaxVoices = 2;
        for (int i = 0; i < 3; i++)
        {
            _stage.Pass(0.1);
            SfxPlayer.Play(_purr);
        }
        AudioSource oldest = _stage.Voices[0];

        _stage.Step();
        Assert.Equal(4 / 9f, oldest.Volume, 0.01);
        _stage.Step(3);
        Assert.Equal((false, 2), (oldest.IsPlaying, _stage.Voices.Length));
    }

    [Fact]
    public void A_cooldown_spaces_the_plays_that_fit_its_queue_and_drops_the_rest()
    {
        (_purr.Cooldown, _purr.Queue) = (0.1f, 2);
        for (int i = 0; i < 5; i++) SfxPlayer.Play(_purr);

        _stage.Pass(0.5);

        float[] times = [.. _stage.Voices.Select(voice => voice.Time)];
        Assert.Equal([0.5f, 0.4f, 0.3f], times, (a, b) => Math.Abs(a - b) < 0.035);
    }

    [Theory]
    [InlineData(0.1, 0.5)]
    [InlineData(0.4, 1.0)]
    [InlineData(0.7, 0.5)]
    [InlineData(0.95, null)]
    public void An_envelope_follows_the_place_in_the_clip(double clipSeconds, double? gain)
    {
        (_purr.StartTime, _purr.Delay, _purr.Pitch) = (0.2f, 0.5f, 0.25f);
        SfxPlayer.Play(_purr, volumeMul: 0.5f, fades: new(In: new(0.2f), Out: new(0.4f), OutAt: 0.5f));

        _stage.Pass(0.5 + clipSeconds * 4);

        if (gain is null) Assert.Empty(_stage.Voices);
        else Assert.Equal(gain.Value / 2, _stage.Voices[0].Volume, 0.02);
    }

    [Fact]
    public void A_lasting_sound_fades_in_loops_and_is_gone_after_its_fade_out()
    {
        AudioSource broom = SoundStage.Effect("Sfx_Broom").PlayWithFadeIn(1, loop: true);
        _stage.Pass(0.2);
        Assert.InRange(broom.Volume, 0.01, 0.6);
        _stage.Pass(3);
        Assert.True(broom is { IsPlaying: true, Volume: 1 });

        broom.FadeOutAndDestroy(0.5f);
        _stage.Pass(0.6);

        Assert.True(broom.IsDestroyed && _stage.Tap.IsSilent());
    }

    [Fact]
    public void The_spread_stays_within_three_deviations_and_repeats()
    {
        _purr.VolumeRandomness = 0.1f;

        float[] volumes = [.. Enumerable.Range(0, 128).Select(_ => _purr.SampleVolume())];

        Assert.Equal(volumes[..64], volumes[64..]);
        Assert.Equal(1, volumes.Average(), 0.01);
        Assert.InRange(volumes.Max(volume => Math.Abs(volume - 1)), 0.2, 0.3);
    }

    [Fact]
    public void A_sound_is_loaded_once_and_then_plays_inside_the_call()
    {
        Task<SfxDef> load = SfxPlayer.LoadAsync(Address.Sfx_Unlock);
        Assert.Same(load, SfxPlayer.LoadAsync(Address.Sfx_Unlock));
        SfxDef unlock = _stage.Finish(load);

        SfxPlayer.LoadAndPlay(Address.Sfx_Unlock);

        Assert.Same(unlock.Clip, Assert.Single(_stage.Voices).Clip);
    }

    [Fact]
    public void A_failed_load_fails_all_who_wait_is_logged_once_and_is_tried_again()
    {
        Address late = AddressUtils.Of("Sfx_Late");
        using var bake = new TestBake(new DataStep()).Write("data/Sfx_Late.xml", """<SfxDefGroup/>""");
        bake.UseAsGameAssets();
        File.WriteAllText(bake.BundleOf("Sfx_Late"), "damaged");

        Task<SfxDef>[] waiting = [SfxPlayer.LoadAsync(late), SfxPlayer.LoadAsync(late)];
        Assert.All(waiting, load => Assert.Throws<InvalidDataException>(() => _stage.Finish(load)));
        SfxPlayer.LoadAndPlay(late);
        _stage.Step(5);
        Assert.Single(_log.Messages);

        bake.UseAsGameAssets();
        Assert.Equal("Sfx_Late", _stage.Finish(SfxPlayer.LoadAsync(late)).Name);
    }
}
