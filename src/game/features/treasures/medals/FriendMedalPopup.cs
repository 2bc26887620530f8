using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>One friend medal with its inscription. A tap on the medal lets its cat come out and play.</summary>
public sealed class FriendMedalPopup : Component, IBackKeyDelegate, ICueNotiReceiver<FriendMedalPopup.Noti>
{
    const float CatModeSeconds = 0.6f, CatModePanelY = -30, CatModeTint = 0.2f;

    [TemplateField, Plays(typeof(Seq))] CuePlayer _cuePlayer = null!;
    [TemplateField] Node _panelAnim = null!;
    [TemplateField] CanvasGroup _buttonLayer = null!;
    [TemplateField] LText _title = null!, _content = null!, _date = null!, _catName = null!;
    [TemplateField] UIIcon _medal = null!, _medalCover = null!;
    [TemplateField] Clickable _medalButton = null!;
    [TemplateField] ScaleWithMusic _pulse = null!;
    [TemplateField] UIGraphic _bgGradation = null!;
    [TemplateField] CatEasterEggPlayer _catEasterEgg = null!;
    [TemplateField] BgmDuckBhv _bgmDuck = null!;

    readonly int _catThemeBgmToken = BgmTokenIssuer.Issue();
    readonly TweenTrackers _easterEggTweens = new();
    float _panelOrgY;
    Color _bgGradationOrgColor;
    CatType _catType;
    bool _playReveal, _playingEasterEgg;

    public enum Noti { Revealed }

    enum Seq { Enter, Reveal }

    public void FillContent(CatType cat, GameDate date, bool playReveal)
    {
        (_catType, _playReveal) = (cat, playReveal);
        _title.SetTextVar(cat);
        _content.SetTextVar(cat);
        _catName.SetTextVar(cat);
        _date.SetText(Form(TK(Lines.TreasureTrove.Medal_Date)).Var_DateShort(date));
        _medal.Sprite = _medalCover.Sprite = FriendMedalLoader.Load(cat);
        _bgmDuck.Enabled = !playReveal;
    }

    public void OnCueNoti(Noti noti) => _medalButton.SetInteractable(true);

    public bool Invoke()
    {
        if (!_playingEasterEgg) return _cuePlayer.IsPlaying(Seq.Reveal);

        ToggleCatMode();
        return true;
    }

    public void ToggleCatMode()
    {
        bool isOn = _playingEasterEgg = !_playingEasterEgg;
        if (isOn) BgmPlayer.Push(BgmKeys.CatTheme(_catType), _catThemeBgmToken);
        else BgmPlayer.Remove(_catThemeBgmToken);
        (_bgmDuck.Enabled, _buttonLayer.BlocksRaycasts, _pulse.Enabled) = (!isOn, !isOn, isOn);

        Color wall = Tables.CatColorScheme[_catType].InteriorWall.F32();
        Color ground = Color.Lerp(_bgGradationOrgColor, wall, isOn ? CatModeTint : 0);
        _easterEggTweens.KillAll();
        _easterEggTweens.Add(_panelAnim.TweenLocalMoveY(isOn ? CatModePanelY : _panelOrgY, CatModeSeconds));
        _easterEggTweens.Add(_buttonLayer.TweenFade(isOn ? 0 : 1, CatModeSeconds));
        _easterEggTweens.Add(_bgGradation.TweenColor(ground, CatModeSeconds));

        if (isOn) _catEasterEgg.Play(_catType);
        else _catEasterEgg.Stop();
    }

    protected override void OnAwake()
    {
        _medalButton.OnClick += _ => ToggleCatMode();
        (_panelOrgY, _bgGradationOrgColor) = (_panelAnim.LocalPosition.Y, _bgGradation.color);
    }

    protected override void OnStart()
    {
        _medalButton.SetInteractable(!_playReveal);
        _cuePlayer.PlayAsync(_playReveal ? Seq.Reveal : Seq.Enter).Forget();
    }

    protected override void OnDestroy() => BgmPlayer.Remove(_catThemeBgmToken);
}

/// <summary>The popup's argument is a cat that has its medal. A new medal is revealed, and is then new no longer.</summary>
public sealed class FriendMedalPopupProvider(CatRepo catRepo, UserPref userPref) : IInstanceProvider
{
    public async Task<SceneObject> ProvideDeactivatedAsync(InstanceRequest request)
    {
        CatType cat = request.Args.Get<CatType>();
        GameDate date = catRepo[cat].FriendMedalDate ?? throw new InvalidOperationException($"{cat} has no friend medal.");
        SceneObject popup = await request.LoadAndInstantiateAsync(new FriendMedalNeeds(cat), out _);

        popup.Get<FriendMedalPopup>()!.FillContent(cat, date, playReveal: userPref.FriendMedalNews.Value[cat]);
        userPref.FriendMedalNews.Unset(cat);
        return popup;
    }
}

struct FriendMedalNeeds(CatType cat) : INeeds
{
    Sprite? _medal;

    public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor =>
        visitor.Need(ref _medal, CatAssetLocator.FriendMedal(cat));
}
