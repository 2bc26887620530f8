using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The three stars of a result. Those of earlier wins are there at once, and new ones drop in.</summary>
public sealed class StarContainer : Component
{
    const float DropSeconds = 0.6f, DropScale = 3, GapSeconds = 0.15f;
    const double ApplauseRestSeconds = 15;

    static double _lastApplauseTime = double.NegativeInfinity;

    [TemplateField] UIGraphic[] _stars = [];

    TweenTrackers _drops;

    public int OldStarCount { get; private set; }

    public void FillContent(int oldStarCount)
    {
        OldStarCount = oldStarCount;
        foreach (var (index, star) in _stars.Index()) star.SetGOActive(index < oldStarCount);
    }

    public async Task PlayEarnStarAsync(int newStarCount, CancellationToken ct)
    {
        await Wait.Frame(ct);
        foreach (UIGraphic star in _stars[OldStarCount..newStarCount])
        {
            PlayStarEarn(star);
            await Wait.Seconds(GapSeconds, ct);
            SfxPlayer.LoadAndPlay(Address.Sfx_Nonogram_ResultStar);
        }

        if (Clocks.Now - _lastApplauseTime <= ApplauseRestSeconds) return;

        _lastApplauseTime = Clocks.Now;
        SfxPlayer.LoadAndPlay(Address.Sfx_Nonogram_Applause);
    }

    protected override void OnAwake()
    {
        SfxPlayer.Preload(Address.Sfx_Nonogram_ResultStar);
        SfxPlayer.Preload(Address.Sfx_Nonogram_Applause);
    }

    protected override void OnDisable() => _drops.CompleteAll();

    void PlayStarEarn(UIGraphic star)
    {
        _drops += star.Renderer.TweenFade(1, DropSeconds).From(0);
        _drops += star.Node.TweenScale(1, DropSeconds).From(DropScale);
        star.SetGOActive(true);
    }
}
