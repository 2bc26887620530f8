using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The two keys that lead to the rooms above and below.</summary>
public sealed partial class FloorControlWidget : Component
{
    [TemplateField] Clickable _floorUpButton = null!, _floorDownButton = null!;

    [Inject] CatRepo _catRepo;

    void DI_Constructor(InteriorShopContext context) => context.EventBus.AfterLoadBox += Refresh;

    void Refresh(CatModel cat)
    {
        _floorUpButton.SetGOActive(_catRepo.Count > 1);
        _floorDownButton.SetGOActive(_catRepo.Count > 1);
        _floorUpButton.SetInteractable(!_catRepo.IsOnTopFloor(cat.Type));
        _floorDownButton.SetInteractable(!_catRepo.IsOnBaseFloor(cat.Type));
    }
}

/// <summary>The flag of the wish that this room still waits for. It opens the wish list.</summary>
public sealed partial class InteriorShopMissionWidget : Component, IClickRelayHandler
{
    [TemplateField] SceneObject _container = null!, _progressContainer = null!;
    [TemplateField] UISpriteImage _missionIcon = null!;
    [TemplateField] LText _progressText = null!;
    [TemplateField] MissionSpriteCatalog _missionSpriteCatalog = null!;

    [Inject] QuestManager _questManager;
    [Inject] PopupStack _popupStack;

    MissionKey _missionKey;

    public void OnClick(Clickable clickable) =>
        _popupStack.OpenMissionInfoAsync(_missionKey, MissionInfoSource.InteriorShop).Forget();

    void DI_Constructor(InteriorShopContext context) => context.EventBus.AfterLoadBox += Refresh;

    void Refresh(CatModel cat)
    {
        bool isRunning = _questManager.TryGetInProgressMissionKey(cat.Type, out _missionKey, out MissionProgressSummary progress);
        if (!_container.SetActiveAnd(isRunning && progress.NotFulfilled())) return;
        _missionIcon.Sprite = _missionSpriteCatalog.GetMissionIcon(_missionKey);
        _progressContainer.SetActive(progress.ShowsCount());
        _progressText.SetLiteral(progress.GetDisplayString());
    }
}
