using System.Globalization;
using Lanternloft.Content;
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

public enum LocalizationPopup_EventCode : uint
{
    PrevCat = 0x83450139,
    NextCat = 0xb5988953,
    PlayScenario = 0x1bc202c,
}

/// <summary>For those who check translations: replays any scene of an owned cat, and changes nothing of the save.</summary>
public sealed partial class LocalizationPopup : Component, IEventHandler<LocalizationPopup_EventCode>
{
    readonly PrefS32 _selectedCatTypePref = new(Pref.Instance, "GxLlXjjA", defaultValue: 0);
    readonly PrefS32 _lastSelectedScenarioPref = new(Pref.Instance, "JrSBCWdm", defaultValue: -1);

    [TemplateField] LText _languageText = null!, _selectedCatNameText = null!;

    /// <summary>Each child is named after the index of its scene.</summary>
    [TemplateField] Node _scenarioButtonGroup = null!;

    [TemplateField] ButtonColorSet _normalColorSet = null!, _dimmedColorSet = null!;

    [Inject] ScenarioPlayer _scenarioPlayer;
    [Inject] LongtakeFlag _longtakeFlag;
    [Inject] CatRepo _catRepo;
    [Inject] DiContainer _di;

    CatType Selected => (CatType)_selectedCatTypePref.Value;

    /// <summary>Does nothing unless the device is a tester's: the scenes give the story away.</summary>
    public static Task OpenAsync(PopupStack popups) =>
        CandyCheck.IsApproved() ? popups.OpenAsync(Address.LocalizationPopup) : Task.CompletedTask;

    public void OnEvent(EngineObject sender, LocalizationPopup_EventCode eventCode)
    {
        switch (eventCode)
        {
            case LocalizationPopup_EventCode.PrevCat:
                RotateCat(-1);
                break;
            case LocalizationPopup_EventCode.NextCat:
                RotateCat(+1);
                break;
            case LocalizationPopup_EventCode.PlayScenario:
                int index = IndexOf(sender);
                _lastSelectedScenarioPref.Value = ChoiceOf(index);
                SceneObject.ExitNearest();
                PlayScenarioAsync(Selected, CatScenarioTypeUtils.FromIdx(index)).Forget();
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(eventCode), eventCode, "The preview has no such button.");
        }
    }

    protected override void OnStart()
    {
        if (!CandyCheck.IsApproved())
        {
            SceneObject.ExitUnlessLeft(silent: true);
            return;
        }
        Select(_catRepo.Has(Selected) ? Selected : CatType.Normal);
    }

    protected override void OnUpdate() => _languageText.SetLiteral(LangPack.Lang.GetName());

    static int IndexOf(EngineObject button) => int.Parse(button.Name, CultureInfo.InvariantCulture);

    int ChoiceOf(int index) => (int)Selected << 16 | index;

    void RotateCat(int delta) =>
        Select(_catRepo[(Math.Max(_catRepo.IndexOf(Selected), 0) + _catRepo.Count + delta) % _catRepo.Count].Type);

    void Select(CatType cat)
    {
        _selectedCatTypePref.Value = (int)cat;
        _selectedCatNameText.SetText(cat.Name());
        foreach (Node button in _scenarioButtonGroup)
        {
            int index = IndexOf(button.SceneObject);
            button.SceneObject.SetActive(cat.HasScenario(CatScenarioTypeUtils.FromIdx(index)));
            button.SceneObject.Get<UIButtonGraphic>()!.ColorSet =
                ChoiceOf(index) == _lastSelectedScenarioPref.Value ? _dimmedColorSet : _normalColorSet;
        }
    }

    async Task PlayScenarioAsync(CatType cat, CatScenarioType type)
    {
        if (type == CatScenarioType.FIN) await _di.Resolve<CatFinaleRunner>().RunWithoutTransactionAsync(cat);
        else using (_longtakeFlag.Lock()) await _scenarioPlayer.PlayCatZoomScenarioAsync(cat, type);
    }
}
