using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

public enum CatDetailDiaryGroup_EventCode { ClickUnlock, ClickLetter }

/// <summary>The diary on a cat's page: missing, found but not yet opened, or open, with the cat's letter tucked in.</summary>
public sealed class CatDetailDiaryGroupView : Component, IEventHandler<CatDetailDiaryGroup_EventCode>
{
    [TemplateField] SceneObject _notFoundGroup = null!, _foundGroup = null!, _unlockGroup = null!, _letterUnseen = null!;
    [TemplateField] LText _titleText = null!, _descriptionText = null!;
    [TemplateField] UITextureImage _diaryImage = null!;
    [TemplateField, Plays(typeof(Seq))] CuePlayer _cue = null!;
    [TemplateField] UIGraphic _letter = null!, _letterBadge = null!;

    CatDiaryNeeds? _diary;
    bool _finaleSeen;

    public event Action? OnPlayUnlockFx, OnOpenLetter, OnLockedLetter;

    enum Seq { Rest, Reveal }

    public void ShowFound(CatType cat, bool finaleSeen, CatDiaryNeeds diary)
    {
        Fill(cat, finaleSeen, diary);
        ShowOnly(_foundGroup);
    }

    public void ShowUnlock(CatType cat, bool finaleSeen, CatDiaryNeeds diary)
    {
        Fill(cat, finaleSeen, diary);
        ShowOnly(_unlockGroup);
    }

    public void ShowNotFound()
    {
        Hold(null);
        ShowOnly(_notFoundGroup);
    }

    public void OnEvent(EngineObject sender, CatDetailDiaryGroup_EventCode eventCode)
    {
        if (eventCode == CatDetailDiaryGroup_EventCode.ClickUnlock) PlayUnlockFx();
        else (_finaleSeen ? OnOpenLetter : OnLockedLetter)?.Invoke();
    }

    protected override void OnDestroy() => Hold(null);

    void Fill(CatType cat, bool finaleSeen, CatDiaryNeeds diary)
    {
        Hold(diary);
        _diaryImage.Texture = diary.Diary;
        _titleText.SetTextVar(cat);
        _descriptionText.SetTextVar(cat);
        _finaleSeen = finaleSeen;
        _letter.material = _letterBadge.material = finaleSeen ? GraphicMaterialKind.Normal : GraphicMaterialKind.Sepia;
        _letterUnseen.SetActive(!finaleSeen);
    }

    void ShowOnly(SceneObject group)
    {
        _cue.Stop();
        _cue.PlayInstant(Seq.Rest);
        foreach (SceneObject each in (ReadOnlySpan<SceneObject>)[_notFoundGroup, _foundGroup, _unlockGroup])
            each.SetActive(each == group);
        _letter.SetGOActive(group == _foundGroup);
    }

    void Hold(CatDiaryNeeds? diary)
    {
        if (_diary is { } previous) Needs.Release(previous);
        _diary = diary;
    }

    void PlayUnlockFx()
    {
        _cue.PlayInstant(Seq.Reveal);
        OnPlayUnlockFx?.Invoke();
    }
}
