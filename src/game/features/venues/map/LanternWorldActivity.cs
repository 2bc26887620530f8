using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>The world outside the tower: either its map or one venue.</summary>
public sealed partial class LanternWorldActivity : Component, IBackKeyDelegate
{
    [TemplateField] LanternWorldMap _map = null!;
    [TemplateField] VenuePage _venue = null!;

    [Inject] LanternWorldArgs _args;
    [Inject] ScreenTransition _screenTransition;
    [Inject] UserData _userData;
    [Inject] PopupStack _popupStack;
    [Inject] LetterboxEnvironments _letterbox;

    IDisposable? _dressed;
    bool _picking;

    public LanternWorldMap Map => _map;

    public VenuePage Venue => _venue;

    /// <summary>Goes into the venue, after offering to open it if it is still closed.</summary>
    public async Task PickAsync(VenueId venue)
    {
        if (_picking) return;

        _picking = true;
        try
        {
            if (!IsOpen(venue))
            {
                SceneObject popup = await _popupStack.OpenAsync(Address.WIP_VenueOpenPopup, new(new VenueOpenArgs(venue)), this);
                await popup.OnExitAsync();
                if (SceneObject.IsDoomed) return;

                _map.Refresh();
            }
            if (IsOpen(venue)) await SwapAsync(venue);
        }
        finally
        {
            _picking = false;
        }
    }

    bool IBackKeyDelegate.Invoke()
    {
        if (_venue.TryBack()) return true;

        if (_venue.IsShown) SwapAsync(venue: null).Forget();
        else SceneObject.ExitNearest();
        return true;
    }

    protected override void OnStart()
    {
        _map.OnPick += venue => PickAsync(venue).Forget();
        _venue.OnLeave += () => SwapAsync(venue: null).Forget();
        Show(_args.Venue is { } asked && IsOpen(asked) ? asked : null);
        _dressed = _letterbox.Declare(LetterboxLooks.Of(LetterboxScreen.LanternWorld));
    }

    protected override void OnDestroy() => _dressed?.Dispose();

    bool IsOpen(VenueId venue) => _userData.LanternWorld.Venue(venue).IsOpen;

    async Task SwapAsync(VenueId? venue)
    {
        using IDisposable veil = await _screenTransition.EnterAsync(ScreenTransitionStyle.QuickDefault);
        if (!SceneObject.IsDoomed) Show(venue);
    }

    void Show(VenueId? venue)
    {
        _map.SetGOActive(venue is null);
        if (venue is { } shown) _venue.Show(shown);
        else _venue.Hide();
    }
}
