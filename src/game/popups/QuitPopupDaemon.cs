using Lanternloft.Services;
using Lanternloft.UI;

namespace Lanternloft.Popups;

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

        FA.Log("Quit_PopupOpen");
        var question = new ModalForm(Title: default, TK(Lines.Common.Ask_Quit));
        modalOpener.OpenAsync(question.YesByKey().OnYes(QuitManager.Quit)).Forget();
        return true;
    }

    public void InvokeByIntention() { }
}

public static class QuitManager
{
    public static void Quit()
    {
        CrashReportLogger.DisableLogging();
        EngineHost.Quit();
    }
}
