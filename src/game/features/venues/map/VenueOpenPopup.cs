using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

public sealed record VenueOpenArgs(VenueId Venue)
{
    public override string ToString() => $"{Venue}";
}

/// <summary>Offers to open a venue for star candy.</summary>
public sealed partial class VenueOpenPopup : Component, ISubmitHandler, IExitObserver
{
    const float TooltipGap = 8;

    [TemplateField] PriceButton _open = null!;
    [TemplateField] Node _tooltipLayer = null!;
    [TemplateField] SfxDef? _unlocks;

    [Inject] VenueOpenArgs _args;
    [Inject] UserData _userData;
    [Inject] DisplayValues _displayValues;

    StarCandy Price => _args.Venue.Def().OpenPrice;

    LanternWorldModel World => _userData.LanternWorld;

    public void Submit(Component sender)
    {
        if (World.Venue(_args.Venue).IsOpen) return;

        if (World.TryOpen(_args.Venue, Price))
        {
            _displayValues.MinusStarCandy(Price);
            SfxPlayer.Play(_unlocks);
            SceneObject.ExitNearest(silent: true);
        }
        else
        {
            Tooltipper.Instance.Pop(
                TK(Lines.LanternWorld.Tooltip_NotEnoughStarCandy), TooltipSkin.Default, _tooltipLayer, _open.Node,
                Tooltipper.OverTopEdge(_open.Node, TooltipGap));
        }
    }

    public void Before(SceneObject target) => Tooltipper.Instance.CloseImmediateOnParent(_tooltipLayer);

    protected override void OnStart()
    {
        _open.SetPrice(Price);
        _open.SetAffordable(World.StarCandy >= Price);
    }
}
