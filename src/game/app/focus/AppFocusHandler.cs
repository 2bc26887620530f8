using Lanternloft.Services;

namespace Lanternloft.App;

/// <summary>What is done when the player turns to another window, and when they come back.</summary>
[method: InjectConstructor]
public sealed class AppFocusHandler(AppReturn appReturn)
{
    public void OnFocus(bool hasFocus)
    {
        if (hasFocus) Return();
        else Leave();
    }

    // TODO: answer the tapped GameNotiKind, delete all notifications and report their state here, once notifications exist.
    void Return()
    {
        FA.Log("App_Foreground");
        CrashReportLogger.EnableLogging();
        appReturn.Arrive(Chrono.Now());
    }

    // TODO: register the channels, schedule the player's notifications and report their state here, once they exist.
    void Leave()
    {
        FA.Log("App_Background");
        appReturn.Leave(Chrono.Now());
        CrashReportLogger.DisableLogging();
    }
}
