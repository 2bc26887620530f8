namespace Lanternloft.UI;

/// <summary>What an entry has started: a tween, other work or, by default, nothing.</summary>
readonly struct CueWork
{
    readonly Tween? _tween;
    readonly TweenId _id;

    public CueWork(Tween tween) => (_tween, _id) = (tween, tween.id);

    public CueWork(ICueWork? work) => Other = work;

    public ICueWork? Other { get; }

    public bool IsWorking => LiveOther?.IsWorking ?? LiveTween?.IsComplete() == false;

    ICueWork? LiveOther => Other.IsNullish() ? null : Other;

    Tween? LiveTween => _tween?.StillIs(_id) == true ? _tween : null;

    public void Tick(float step) => LiveTween?.Tick(step);

    public void Kill(bool restore)
    {
        LiveOther?.Kill();
        if (restore) LiveTween?.RestoreAndKill();
        else LiveTween?.Kill();
    }

    public void Complete()
    {
        LiveOther?.Complete();
        LiveTween?.Complete();
    }
}
