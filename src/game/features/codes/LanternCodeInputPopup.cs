using System.Globalization;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Takes a code on a keypad of pictures, and has its delegate check it.</summary>
public sealed partial class LanternCodeInputPopup : Component, ISubmitHandler
{
    [TemplateField] LanternCodeTheme _style = null!;
    [TemplateField] LText _titleText = null!, _descText = null!, _submitText = null!;
    [TemplateField] UIRibbon _titleRibbon = null!;

    /// <summary>Each has a child for every digit: its picture, and the mark that stands there until it is typed.</summary>
    [TemplateField] Node _digits = null!, _empties = null!;

    /// <summary>Its children are the keys, named "0" to "9", "Erase" and "Clear".</summary>
    [TemplateField] Node _keyPad = null!;

    [TemplateField] UIButtonGraphic _submitButton = null!;
    [TemplateField] ButtonColorSet _submitButtonOff = null!;
    [TemplateField] SceneObject _checkMark = null!;
    [Inject] ILanternCodeInputDelegate _delegate;
    [Inject] Spinner _spinner;
    [Inject] Noticer _noticer;

    int _nextCodeIndex, _currentCode;

    /// <summary>The code was accepted, with the delegate's payload. The popup stays open, but takes nothing more.</summary>
    public event Action<LanternCode, object?>? OnValidCodeEntered;

    bool IsWhole => _nextCodeIndex == LanternCodeUtils.DigitCount;

    bool IsAccepted => _checkMark.ActiveSelf;

    /// <summary>What the accepted code was for has not worked, so the player may send it again.</summary>
    public void TakeBackAcceptance() => _checkMark.SetActive(false);

    void ISubmitHandler.Submit(Component sender)
    {
        if (IsAccepted) return;

        if (IsWhole)
        {
            Taptic.Impact(ImpactFeedback.Medium);
            CheckAsync((LanternCode)_currentCode).Forget();
        }
        else
        {
            Taptic.Notification(NotificationFeedback.Warning);
            _noticer.Show(TK(Lines.FriendInvite.FriendCode_Error_InvalidCode), Noticer.BelowThePopupY);
        }
    }

    protected override void OnAwake()
    {
        foreach (Node key in _keyPad) key.SceneObject.Get<Clickable>()!.OnClick += OnKey;
        ShowTyped();

        _titleText.SetText(_style.Input_Title);
        _titleRibbon.OverrideColors(_style.TitleRibbon);
        _descText.SetText(_style.Input_Desc);
        _submitText.SetText(_style.Input_Submit);
    }

    void OnKey(Clickable key)
    {
        if (IsAccepted) return;

        if (key.Name == "Clear") (_nextCodeIndex, _currentCode) = (0, 0);
        else if (key.Name == "Erase") (_nextCodeIndex, _currentCode) = (Math.Max(0, _nextCodeIndex - 1), _currentCode / 10);
        else AddDigit(int.Parse(key.Name, CultureInfo.InvariantCulture));
        ShowTyped();
    }

    void AddDigit(int digit)
    {
        if (IsWhole) return;

        Node view = _digits[_nextCodeIndex++];
        _currentCode = _currentCode * 10 + digit;
        view.SceneObject.Get<EmojiView>()!.Set(digit);
        TweenManager.KillTweens(view, complete: true);
        view.TweenPunchScale(new(0.2f), 0.2f, vibrato: 10, elasticity: 0.65f);
    }

    void ShowTyped()
    {
        for (int i = 0; i < LanternCodeUtils.DigitCount; i++)
        {
            _digits[i].SceneObject.SetActive(i < _nextCodeIndex);
            _empties[i].SceneObject.SetActive(i >= _nextCodeIndex);
        }
        _submitButton.ColorSet = IsWhole ? _style.Input_Button : _submitButtonOff;
    }

    async Task CheckAsync(LanternCode code)
    {
        (bool accepted, object? payload, TextKey error) = await _delegate.ProcessAsync(code).WithSpinner(_spinner);
        this.ThrowIfDestroyed();
        if (!accepted)
        {
            _noticer.Show(error, Noticer.BelowThePopupY);
            return;
        }

        _checkMark.SetActive(true);
        OnValidCodeEntered?.Invoke(code, payload);
    }
}
