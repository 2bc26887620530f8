namespace Lanternloft.UI;

/// <summary>Plays one tune or playlist at a time, and cross-fades from each to the next.</summary>
sealed class BgmSession(AudioGroup audioOut, SceneObject sourceContainer) : IDisposable
{
    const float CrossFadeSeconds = 1;
    const float PauseAfterSilentEntry = 2;

    readonly BgmTuneGroup _group = new(audioOut, sourceContainer);
    TweenTracker _duckingTween;
    CancellationTokenSource? _playlist;

    public void Update(float dt) => _group.UpdateAndInvalidateFinished(dt);

    public void Play(BgmTune tune)
    {
        FadeOutAndStopAll(CrossFadeSeconds);
        _group.PlayRecycle(tune);
    }

    public void Play(BgmTrack track)
    {
        FadeOutAndStopAll(CrossFadeSeconds);
        _playlist = new CancellationTokenSource();
        LoopAsync(track, _playlist.Token).Forget();
    }

    public void FadeOutAndStopAll(float duration)
    {
        _group.FadeDeadEach(duration);
        InvalidateToken();
    }

    public void ImposeDucking(float targetVolume, float duration)
    {
        _duckingTween.Kill();
        _duckingTween = Tweens.FromTo(_group, SetDucking, _group.GetVolumeMultiplier(), targetVolume, duration).Track();

        static void SetDucking(object group, float level) => ((BgmTuneGroup)group).SetVolumeMultiplier(level);
    }

    public void LiftDucking(float duration) => ImposeDucking(1, duration);

    public void Dispose()
    {
        InvalidateToken();
        _duckingTween.Kill();
        _group.Dispose();
    }

    /// <summary>Ends the playlist that is running, and leaves its voice as it is.</summary>
    void InvalidateToken()
    {
        _playlist?.Cancel();
        _playlist = null;
    }

    async Task LoopAsync(BgmTrack track, CancellationToken replaced)
    {
        BgmTrack.Entry entry = track.Sample();
        BgmTunePlayer voice = _group.PlayRecycle(entry.Tune);
        while (true)
        {
            await Wait.Until(() => voice.TryGetClip(out _) || voice.StaysSilent, replaced);
            float seconds = voice.TryGetClip(out AudioClip? clip)
                ? voice.DelayLeft + clip.Length / voice.Pitch * entry.Repeat - CrossFadeSeconds
                : PauseAfterSilentEntry;
            double due = HeldClock.Now + seconds;
            do await Wait.Frame(replaced);
            while (HeldClock.Now < due);

            BgmKey ending = entry.Tune.Key;
            entry = track.Sample();
            if (entry.Tune.Key == ending && clip is not null) continue;

            voice.FadeDead(CrossFadeSeconds);
            voice = _group.PlayNew(entry.Tune, extraDelay: track.IntermissionTime + CrossFadeSeconds);
            await Wait.UnscaledSeconds(CrossFadeSeconds, replaced);
        }
    }
}
