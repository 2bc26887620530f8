using Lanternloft.App;
using Lanternloft.Services;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

public enum CandyController_EventCode : uint
{
    ClickDeactivate = 0x207979fb,
    ClickPreviewTexts,
}

/// <summary>
/// Shows in the settings how far a device has come in becoming a tester's. Approval and deactivation both relaunch the game, so
/// that the tools start or stop.
/// </summary>
public sealed partial class CandyController : Component, IEventHandler<CandyController_EventCode>
{
    const float AskEverySeconds = 1;

    [TemplateField] SceneObject _activated = null!, _loading = null!, _deactivate = null!;
    [TemplateField] LText _loadingText = null!;

    [Inject] PopupStack _popups;

    double _lastCheckTime;

    public void OnEvent(EngineObject sender, CandyController_EventCode eventCode)
    {
        if (eventCode == CandyController_EventCode.ClickDeactivate)
        {
            CandyCheck.Reset();
            Relaunch();
        }
        else if (eventCode == CandyController_EventCode.ClickPreviewTexts)
        {
            LocalizationPopup.OpenAsync(_popups).Forget();
            SceneObject.ExitNearest(silent: true);
        }
    }

    protected override void OnStart() => OnUpdate();

    protected override void OnUpdate()
    {
        _activated.SetActive(!CandyCheck.NeedRequestEnroll());
        if (!_activated.ActiveSelf) return;

        if (CandyCheck.IsPending() && HeldClock.Now - _lastCheckTime > AskEverySeconds) CheckAsync().Forget();

        bool isApproved = CandyCheck.IsApproved();
        _deactivate.SetActive(isApproved);
        _loading.SetActive(!isApproved);
        _loadingText.SetLiteral(CandyCheck.IsEnrolling() ? "Enrolling..." : "Waiting for Approval...");
    }

    static void Relaunch() => GameBoot.RelaunchAsync(env: null, LaunchRoute.Title).Forget();

    async Task CheckAsync()
    {
        _lastCheckTime = HeldClock.Now;
        if (await CandyCheck.CheckApprovedAsync() && this.IsAlive()) Relaunch();
    }
}
