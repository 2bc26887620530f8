namespace Lanternloft.UI;

/// <summary>Hears the back key when nobody else wanted it, and asks whether to quit.</summary>
public sealed class QuitPopupDaemon(BackKeyDispatcher dispatcher, ModalOpener modalOpener, QuitPopupLock quitPopupLock)
    : IBackKeyReceiver, IDisposable
{
    public QuitPopupDaemon Start()
    {
        dispatcher.AddLast(this);
        return this;
    }

    public void Dispose() => dispatcher.Remove(this);

    public bool InvokeByInput()
    {
        if (quitPopupLock) return true;

        // TODO: log "Quit_PopupOpen" once the analytics exist.
        modalOpener.OpenAsync(ModalForm.Alert(TK(Lines.Common.Ask_Quit)).OnYes(QuitManager.Quit)).Forget();
        return true;
    }

    public void InvokeByIntention() { }
}

public static class QuitManager
{
    // TODO: call CrashReportLogger.DisableLogging first, once the crash reporter exists.
    public static void Quit() => EngineHost.Quit();
}
