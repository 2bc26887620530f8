using Lanternloft.GameRules;

namespace Lanternloft.Tower;

/// <summary>Veils all rooms but one, so that this one stands out.</summary>
public sealed class BoxCoverMgr(HomeWorld world) : ITickable
{
    const float MaxAlpha = 0.76f, InPerSecond = 3, OutPerSecond = 5;

    readonly BundledAssetHandle _template = new(Address.BoxCover);
    readonly Dictionary<CatType, SpriteRenderer> _boxCovers = [];
    CatMask _covered;
    bool _fading;

    public void Prewarm() => B.Prewarm(Address.BoxCover);

    /// <summary>Gives each room its cover, unseen. Call it before covering, as the tower may have grown.</summary>
    public void Sync(TowerActor tower)
    {
        foreach (BoxActor box in tower)
        {
            if (!_boxCovers.TryGetValue(box.CatType, out SpriteRenderer? cover)) _boxCovers[box.CatType] = cover = MakeCover();
            cover.Node.SetLPosY(box.WPos.Y);
        }
    }

    public void UncoverOnlyOneBox(CatType cat) => Cover(new CatMask([.. _boxCovers.Keys]) - new CatMask(cat));

    public void UncoverAllBoxes() => Cover(default);

    public void Tick()
    {
        if (!_fading) return;

        _fading = false;
        foreach (var (cat, cover) in _boxCovers) _fading |= _covered[cat] ? FadeIn(cover) : FadeOut(cover);
    }

    static bool FadeIn(SpriteRenderer cover)
    {
        cover.Color = cover.Color.WithA(Math.Min(cover.Color.A + InPerSecond * Clocks.Step, MaxAlpha));
        return cover.Color.A < MaxAlpha;
    }

    static bool FadeOut(SpriteRenderer cover)
    {
        cover.Color = cover.Color.WithA(Math.Max(cover.Color.A - OutPerSecond * Clocks.Step, 0));
        return cover.SceneObject.SetActiveAnd(cover.Color.A > 0);
    }

    void Cover(CatMask cats)
    {
        (_covered, _fading) = (cats, true);
        foreach (CatType cat in cats) _boxCovers[cat].SetGOActive(true);
    }

    SpriteRenderer MakeCover()
    {
        var cover = Obj.InstantiateDeactivated((Template)_template.Get()!, world.BoxCoverRoot).Get<SpriteRenderer>()!;
        cover.Color = cover.Color.WithA(0);
        return cover;
    }
}
