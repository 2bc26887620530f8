using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One venue's room, which scrolls sideways, with its furniture and its guests.</summary>
public sealed class VenueView : Component
{
    const float RevealSeconds = 0.3f;

    [TemplateField] VenueId _venue;
    [TemplateField] UIScrollView _scroll = null!;
    [TemplateField] InteriorSpot[] _spots = [];
    [TemplateField] VenueCats _cats = null!;

    public event Action<VenueInteriorIndex>? OnSpotTap;

    public VenueId Venue => _venue;

    public VenueCats Cats => _cats;

    public InteriorSpot Spot(VenueInteriorIndex interior) => _spots[interior.Idx()];

    public void Enter(VenueModel model, LanternWorldModel world)
    {
        StopScrolling();
        _scroll.normalizedPosition = 0;
        foreach (VenueInteriorIndex interior in _venue.Def().Interiors) Spot(interior).Show(model.DesignOf(interior));
        _cats.Enter(world, _venue);
    }

    /// <summary>Slides the spot as near to the middle as the room's ends allow.</summary>
    public void Reveal(VenueInteriorIndex interior)
    {
        RectNode content = _scroll.content;
        float width = _scroll.viewport.LocalRect.Width, spare = content.LocalRect.Width - width;
        if (spare <= 0) return;

        float x = content.ToLocal(Spot(interior).Node.Position).X - content.LocalRect.Min.X - width / 2;
        StopScrolling();
        content.TweenAnchorPosX(-Math.Clamp(x, 0, spare), RevealSeconds).SetEase(Ease.OutCubic);
    }

    protected override void OnAwake()
    {
        foreach (VenueInteriorIndex interior in _venue.Def().Interiors) Spot(interior).OnTap += () => OnSpotTap?.Invoke(interior);
    }

    void StopScrolling()
    {
        _scroll.StopMovement();
        TweenManager.KillTweens(_scroll.content);
    }
}
