using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The inside of an open venue, with its balance and the keys to furnish it, to play and to leave.</summary>
public sealed partial class VenuePage : Component
{
    const float LiftSeconds = 0.3f;

    [TemplateField] VenueView[] _views = [];
    [TemplateField] RectNode _stage = null!;
    [TemplateField] InteriorPicker _picker = null!;
    [TemplateField] SceneObject _controls = null!, _levelTag = null!;
    [TemplateField] Clickable _map = null!, _play = null!, _shop = null!;
    [TemplateField] LText _level = null!, _rank = null!, _coin = null!;

    // How high above the lower edge a chosen spot should stand, and how far the stage may rise for that.
    [TemplateField] float _clearance = 1150, _maxLift = 850;

    [Inject] UserData _userData;
    [Inject] PopupStack _popupStack;

    public event Action? OnLeave;

    public InteriorPicker Picker => _picker;

    public VenueView? Shown { get; private set; }

    public bool IsShown => Shown is not null;

    public void Show(VenueId venue)
    {
        Shown = Array.Find(_views, view => view.Venue == venue)
            ?? throw new InvalidOperationException($"The venue page has no view for {venue}.");
        SceneObject.SetActive(true);
        foreach (VenueView view in _views) view.SetGOActive(view == Shown);
        Shown.Enter(Model(Shown), _userData.LanternWorld);
        Lift(spot: null);
        ShowBalance();

        int? next = VenueLevels.NextCount(_userData, venue);
        _play.SetInteractable(next is not null);
        _levelTag.SetActive(next is not null);
        if (next is { } count) _level.SetTextVar(count);
    }

    public void Hide()
    {
        _picker.Close();
        Shown = null;
        SceneObject.SetActive(false);
    }

    /// <summary>Closes the picker, if that is open.</summary>
    public bool TryBack()
    {
        if (!_picker.IsOpen) return false;

        _picker.Close();
        return true;
    }

    protected override void OnAwake()
    {
        _map.OnClick += _ => OnLeave?.Invoke();
        _play.OnClick += _ => Play();
        _shop.OnClick += _ => OpenShop();
        foreach (VenueView view in _views) view.OnSpotTap += Furnish;
        _picker.OnOpened += Lift;
        _picker.OnPeeked += Lift;
        _picker.OnKept += ShowBalance;
        _picker.OnClosed += () => Lift(spot: null);
    }

    VenueModel Model(VenueView view) => _userData.LanternWorld.Venue(view.Venue);

    void Lift(InteriorSpot? spot)
    {
        _controls.SetActive(spot is null);
        float lift = 0;
        if (spot is not null)
        {
            float restingHeight = Node.ToLocal(spot.Node.Position).Y - Rect!.LocalRect.Min.Y - _stage.AnchoredPosition.Y;
            lift = Math.Clamp(_clearance - _picker.Drop - restingHeight, 0, _maxLift);
        }
        TweenManager.KillTweens(_stage);
        _stage.TweenAnchorPosY(lift, LiftSeconds).SetEase(Ease.OutCubic);
    }

    void ShowBalance()
    {
        if (Shown is null) return;

        _coin.SetTextVar(Model(Shown).Coin.Val);
        _rank.SetTextVar(Model(Shown).Rank.Val());
    }

    void Furnish(VenueInteriorIndex interior)
    {
        if (Shown is not null) _picker.Open(Shown, Model(Shown), interior);
    }

    void OpenShop()
    {
        if (Shown is null) return;

        VenueModel model = Model(Shown);
        Furnish(model.Id.Def().Interiors.FirstOrDefault(interior => !model.IsPlaced(interior), VenueInteriorIndex.First));
    }

    void Play()
    {
        if (Shown is not null && VenueLevels.Next(_userData, Shown.Venue) is { } lv)
            _popupStack.OpenAsync(Address.WIP_VenuePlayStepPopup, new(new VenuePlayStepArgs(lv, SceneObject))).Forget();
    }
}
