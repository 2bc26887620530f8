using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The pause menu: sound, the choice of control, further options, and the ways out of the play.</summary>
public sealed partial class NonogramMenuPopup : Component
{
    [TemplateField] LText _headerSound = null!, _keysCaption = null!;
    [TemplateField] MenuToggle _bgmToggle = null!, _sfxToggle = null!, _vibrationToggle = null!;
    [TemplateField] MenuToggle _touchControlToggle = null!, _crossControlToggle = null!;
    [TemplateField] Clickable _nonogramSkinButton = null!, _detailButton = null!, _exitButton = null!, _resetButton = null!;

    /// <summary>It has a child for each <see cref="NonogramExitIcon"/>.</summary>
    [TemplateField] Node _exitIcons = null!;

    [Inject] NonogramMenuResult _result;
    [Inject] INonogramMenuDelegate _delegate;
    [Inject] ModalOpener _modalOpener;
    [Inject] PopupStack _popupStack;

    static string Caps(params Key[] keys) => string.Concat(keys.Select(KeyCaps.Of));

    protected override void OnAwake()
    {
        _keysCaption.SetText(TextForm.Build(TK(Lines.NonogramMenuPopup.Caption_CrossControl))
            .Var(Caps(Key.W, Key.A, Key.S, Key.D)).Var(Caps(Key.J, Key.K, Key.L)));

        NonogramContext ctx = _delegate.Context;
        BindFeedbackToggles();
        BindControlToggles();
        BindWaysOut(ctx);

        _nonogramSkinButton.SceneObject.SetActive(ctx.SkinAccessible);
        _nonogramSkinButton.OnClick += _ =>
            _delegate.RunSkinSelectAsync(onOpened: () => SceneObject.ExitUnlessLeft(silent: true)).Forget();
        _detailButton.OnClick += _ =>
            _popupStack.OpenAsync(Address.NonogramMenuDetailPopup, new(ctx.GameModel.Locks, _delegate), owner: this).Forget();
    }

    void BindFeedbackToggles()
    {
        bool vibrates = Taptic.IsSupport();
        _headerSound.SetText(
            TK(vibrates ? Lines.NonogramMenuPopup.Header_Feedback : Lines.NonogramMenuPopup.Header_Feedback_SoundOnly));
        _bgmToggle.Bind(!AudioMaster.BgmMuted, isOn => AudioMaster.BgmMuted = !isOn);
        _sfxToggle.Bind(!AudioMaster.SfxMuted, isOn => AudioMaster.SfxMuted = !isOn);
        _vibrationToggle.SceneObject.SetActive(vibrates);
        _vibrationToggle.Bind(Taptic.Enabled, isOn =>
        {
            Taptic.Enabled = isOn;
            if (isOn) Taptic.Notification(NotificationFeedback.Success);
        });
    }

    void BindControlToggles()
    {
        _touchControlToggle.OnTap(() => Choose(NonogramControlType.Touch));
        _crossControlToggle.OnTap(() => Choose(NonogramControlType.Cross));
        Show();

        void Choose(NonogramControlType type)
        {
            FA.Begin("NonogramMenu_ToggleCrossKey").Add("ToggleOn", type == NonogramControlType.Cross).Log();
            _delegate.ChangeControlType(type);
            Show();
        }

        void Show()
        {
            _touchControlToggle.IsOn = _delegate.ControlType == NonogramControlType.Touch;
            _crossControlToggle.IsOn = _delegate.ControlType == NonogramControlType.Cross;
        }
    }

    void BindWaysOut(NonogramContext ctx)
    {
        NonogramExitIcon icon = ctx.Entry.ReturnsToGallery(ctx.IsReplay) ? NonogramExitIcon.Gallery : ctx.Servant.ExitIcon;
        for (int i = 0; i < _exitIcons.ChildCount; i++) _exitIcons[i].SceneObject.SetActive(i == (int)icon);
        _exitButton.OnClick += _ => FA.Log("NonogramMenu_ClickExit");
        _exitButton.OnClick += _ => Leave(NonogramMenuGameLeaveType.Return);

        _resetButton.SceneObject.SetActive(ctx.Lv.IsStandardMain());
        _resetButton.OnClick += _ => FA.Log("NonogramMenu_ClickReset");
        _resetButton.OnClick += _ => _modalOpener.OpenAsync(
            new ModalForm(TK(Lines.NonogramMenuPopup.Title_Reset), TK(Lines.NonogramMenuPopup.Popup_AskReset))
                .Yes(TK(Lines.NonogramMenuPopup.Button_Reset)).YesGivesUp()
                .OnYes(() => Leave(NonogramMenuGameLeaveType.Reset))).Forget();
    }

    void Leave(NonogramMenuGameLeaveType how)
    {
        _result.LeaveGame = how;
        SceneObject.ExitUnlessLeft(silent: true);
    }
}
